#pragma once

#include <QWidget>

class ElidedLabel;
class UpdateController;

// Tells of a newer client until the member puts it off.
class UpdateBanner : public QWidget {
public:
    explicit UpdateBanner(UpdateController& updates, QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void refresh();

    UpdateController& updates_;
    ElidedLabel* text_;
};
