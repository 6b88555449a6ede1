#pragma once

#include "editing/edited_position.h"
#include "specification/constructor_colors.h"

class Button;
class ElidedLabel;
class IconButton;
class IconView;
class QHBoxLayout;
class StatusChip;

// Above the canvas: one step back and forward, the outline, and what is edited in an assembled position.
class CanvasHeaderToolbar : public ConstructorSurface {
    Q_OBJECT

public:
    explicit CanvasHeaderToolbar(EditedPosition& position, QWidget* parent = nullptr);

    void setCompact(bool isCompact);
    void addTool(QWidget* tool); // behind the outline

signals:
    void outerShapeRequested();

private:
    void refresh();

    EditedPosition& position_;
    IconButton *undo_, *redo_, *compactShape_;
    Button* shape_;
    QHBoxLayout* tools_;
    ElidedLabel* title_;
    StatusChip* badge_;
    IconButton* compactBadge_;
    bool isCompact_ = false;
};
