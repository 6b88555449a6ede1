#pragma once

#include "orders/materials/additional_materials.h"

#include <QNetworkAccessManager>
#include <QUrl>
#include <QWidget>

class Button;
class ElidedLabel;
class IconButton;
class KeyedRows;
class PictureView;
class QScrollArea;
class SectionHeading;

// The position, the categories of its materials, and what the chosen category holds. A narrow place shows either the
// categories or one of them.
class AdditionalMaterialsView : public QWidget {
    Q_OBJECT

public:
    explicit AdditionalMaterialsView(QUrl server, QWidget* parent = nullptr);

    void show(const AdditionalMaterialsSummary& summary);
    using QWidget::show;

signals:
    void editWanted(); // of the extenders, in the position editor

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildPosition();
    QWidget* buildCategories();
    QWidget* buildContents();
    void refresh();
    void showPicture(const QString& url);
    void showCategories(KeyedRows& rows, const QList<AdditionalMaterialsCategory>& categories);
    void choose(const QString& key);
    void arrange(); // for the width that is there

    QUrl server_; // the only one that pictures are fetched from
    AdditionalMaterialsSummary summary_;
    QString chosenKey_;
    bool showsContents_ = false; // in a narrow place

    QNetworkAccessManager network_;
    PictureView* picture_;
    ElidedLabel *title_, *system_, *frame_, *mounting_;
    QWidget *categories_, *line_, *contentsSide_;
    KeyedRows *fromConstruction_, *addedByHand_;
    IconButton* back_;
    SectionHeading* heading_;
    Button* edit_;
    QScrollArea* contents_;
};
