#pragma once

#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

#include <QWidget>

class CanvasHeaderToolbar;
class ConstructorCanvas;
class ElidedLabel;
class QVBoxLayout;
class SelectedProfilesStrip;

// The drawing with its tools above it and a line of advice below. Of a coloured window a line says which side it shows.
class CanvasColumn : public QWidget {
    Q_OBJECT

public:
    CanvasColumn(EditedPosition& position, Notices& notices, QWidget* parent = nullptr);

    ConstructorCanvas* canvas() const { return canvas_; }
    CanvasHeaderToolbar* toolbar() const { return toolbar_; }

    void setCompact(bool isCompact);
    void setStrip(SelectedProfilesStrip* strip); // between the tools and the drawing, where there is room for it

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    bool hasProfiles() const;
    void refresh();

    EditedPosition& position_;
    CanvasHeaderToolbar* toolbar_;
    ConstructorCanvas* canvas_;
    QVBoxLayout* column_;
    SelectedProfilesStrip* strip_ = nullptr;
    QWidget* sideLine_;
    ElidedLabel* side_;
    QWidget* hintLine_;
    ElidedLabel* hint_;
    bool isCompact_ = false;
};
