#pragma once

#include "ui/display/spinner.h"

#include <QWidget>

#include <optional>

// A bar over the top edge of content that is being loaded again, or one that shows how much of something is done.
class ThinProgress : public QWidget {
    Q_OBJECT

public:
    explicit ThinProgress(int height = 2, QWidget* parent = nullptr);

    void setValue(std::optional<qreal> share); // 0 to 1; without one it runs while it is visible

protected:
    void showEvent(QShowEvent* event) override;
    void hideEvent(QHideEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    std::optional<qreal> value_;
    Spinner spinner_;
};
