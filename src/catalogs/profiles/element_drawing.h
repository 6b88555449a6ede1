#pragma once

#include <QWidget>

class ElidedLabel;
class PictureBox;
struct ProfileCatalogElement;

// The section of an element. A press shows it large.
class ElementDrawing : public QWidget {
    Q_OBJECT

public:
    explicit ElementDrawing(QWidget* parent = nullptr);

    void show(const ProfileCatalogElement& element);
    using QWidget::show;
    void setExplained(bool isExplained); // with a title above and what can be done below

signals:
    void openingWanted();

private:
    void refresh();

    ElidedLabel *title_, *hint_;
    PictureBox* section_;
};

// The drawing in a dialog of its own, where it can be looked at closely. Without a drawing nothing opens.
void openDrawingViewer(QWidget& opener, const ProfileCatalogElement& element);
