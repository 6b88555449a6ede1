#pragma once

#include "ui/pressable.h"

#include <QColor>

struct ChoiceChipOptions {
    QString text;
    QString icon = {};
    QColor swatch = {}; // in place of the icon: a colour to choose
    QColor color = {}; // of a status; the theme's main colour when it is left out
    int count = -1; // in a badge; -1: none
    bool isClearable = false; // ends with a cross: a press takes it away
};

// A pill that is chosen or not. A press only tells (`clicked`); whoever owns the choice calls setChecked.
class ChoiceChip : public Pressable {
    Q_OBJECT

public:
    explicit ChoiceChip(ChoiceChipOptions options, QWidget* parent = nullptr);

    void set(const ChoiceChipOptions& options);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return {std::min(96, sizeHint().width()), sizeHint().height()}; }

protected:
    void nextCheckState() override { }
    void paintEvent(QPaintEvent* event) override;

private:
    bool hasMark() const { return !options_.icon.isEmpty() || options_.swatch.isValid(); }
    int badgeWidth() const;
    void drawBadge(QPainter& painter, const QRectF& place, const QColor& color) const;

    ChoiceChipOptions options_;
};
