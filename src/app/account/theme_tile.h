#pragma once

#include "ui/pressable.h"

// One colour theme to choose: its three colours and its name.
class ThemeTile : public Pressable {
public:
    explicit ThemeTile(int themeIndex, QWidget* parent = nullptr);

    void setSelected(bool isSelected);
    QSize sizeHint() const override { return {92, 68}; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    int themeIndex_;
    bool isSelected_ = false;
};
