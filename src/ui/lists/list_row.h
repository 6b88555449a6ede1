#pragma once

#include "ui/pressable.h"

class ElidedLabel;
class IconView;
class QHBoxLayout;

struct ListRowOptions {
    QString title;
    int titleLines = 1;
    QString detail = {}; // muted, below
    int detailLines = 1;
    QString icon = {};
    QColor dot = {}; // in place of the icon
    QString value = {}; // at the end
    bool isClickable = true;
    bool hasChevron = false;
    bool isCurrent = false; // carries the check mark
    bool isChosen = false; // tinted: what it leads to shows beside the list
};

// One line of a list: pictogram or colour, one or two texts, and something at the end.
class ListRow : public Pressable {
    Q_OBJECT

public:
    explicit ListRow(const ListRowOptions& options = {}, QWidget* parent = nullptr);

    void set(const ListRowOptions& options);
    void addLeading(QWidget* picture); // in place of the icon
    void addTrailing(QWidget* control); // before the chevron

    QSize minimumSizeHint() const override;

protected:
    bool takesPresses() const override { return isClickable_; }
    void mousePressEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QHBoxLayout *row_, *trailing_;
    IconView *icon_, *end_;
    ElidedLabel *title_, *detail_, *value_;
    QColor dot_;
    bool isClickable_ = true;
    bool isChosen_ = false;
};
