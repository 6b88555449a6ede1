#pragma once

#include "app/shell/destinations.h"
#include "ui/pressable.h"

// A section in the side rail: a pictogram on a pill that fills while the section is chosen, and its name below.
class RailItem : public Pressable {
public:
    static constexpr int itemWidth = 112;

    explicit RailItem(const ShellDestination& destination, QWidget* parent = nullptr);

    void setSelected(bool isSelected);
    void setTight(bool isTight); // for a low window

    QSize sizeHint() const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    // What stands below each other, in pixels.
    struct Heights {
        int edge, pill, gap;
    };
    Heights heights() const { return isTight_ ? Heights{0, 24, 0} : Heights{6, 30, 4}; }
    int textHeight() const;

    ShellDestination destination_;
    bool isSelected_ = false;
    bool isTight_ = false;
};
