#pragma once

#include <QWidget>

class Button;
class IconButton;

// The title above the positions, with what works on all of them.
class PositionsSectionHeader : public QWidget {
    Q_OBJECT

public:
    explicit PositionsSectionHeader(QWidget* parent = nullptr);

    void refresh(bool isWideWindow, bool canEdit, bool canPrice);
    void showGlazingBarsOpening(bool isOpening);

signals:
    void addPressed();
    void pricingPressed();
    void glazingBarsPressed();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void arrange();

    IconButton *pricing_, *shortAdd_; // the short one where the label has no room
    Button *glazingBars_, *add_;
    bool isWideWindow_ = true;
};
