#pragma once

#include <QJsonObject>
#include <QWidget>

class ElidedLabel;
class IconButton;

// Whether a position still stands as it was offered: "по КП", "изменена", "новая", "удалена". A changed one tells on
// request what changed and when.
class OfferLineChangeMarker : public QWidget {
    Q_OBJECT

public:
    explicit OfferLineChangeMarker(QWidget* parent = nullptr);

    // The values of lineStatesByItemId and lineChangeDetailsByItemId.
    void set(const QString& lineState, const QJsonObject& changeDetails);

private:
    ElidedLabel* label_;
    IconButton* help_;
    QJsonObject details_;
};

// `opener` is the page: a row may be gone before the dialog is.
void openOfferChangeLog(QWidget& opener, const QJsonObject& changeDetails);
