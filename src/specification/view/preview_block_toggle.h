#pragma once

#include "specification/view/constructor_view_settings.h"
#include "ui/pressable.h"

#include <functional>

// One block of the sample, which a press shows or hides. It lies over its picture.
class PreviewBlockToggle : public Pressable {
    Q_OBJECT

public:
    using Paint = std::function<void(QPainter&)>; // the block alone, from the toggle's own corner

    PreviewBlockToggle(PreviewBlockKind kind, Paint paint, QWidget* parent);

    void set(const ConstructorViewSettings& settings);

protected:
    void nextCheckState() override { } // whoever owns the settings sets it
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void drawBadge(QPainter& painter, bool isShown) const;

    const PreviewBlock& block_;
    Paint paint_;
    QWidget* shown_; // carries the element's name while the block is shown
    bool isShown_ = true;
    bool isAvailable_ = true;
};
