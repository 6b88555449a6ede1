#pragma once

#include "specification/view/constructor_view_settings.h"

#include <QPixmap>
#include <QWidget>

class PreviewBlockToggle;
class QScrollArea;

// The constructor in small: a press on a block shows or hides it. Everything else in it is only drawn.
class ConstructorLiveSample : public QWidget {
    Q_OBJECT

public:
    explicit ConstructorLiveSample(QWidget* parent = nullptr);

    void show(const ConstructorViewSettings& settings);
    using QWidget::show;
    void setCompact(bool isCompact); // one block below the other, in a column that scrolls

signals:
    void toggled(PreviewBlockKind kind);

private:
    class Picture;
    QScrollArea* area_;
    Picture* picture_;
};

QString liveSampleDescription(const ConstructorViewSettings& settings);
