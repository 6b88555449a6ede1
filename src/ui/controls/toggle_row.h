#pragma once

#include "ui/pressable.h"

class BusyRing;
class ElidedLabel;
class IconView;
class QHBoxLayout;

struct ToggleRowOptions {
    QString text;
    QString hint = {}; // a muted second line
    QString icon = {};
    int indent = 0; // of a row that belongs to the one above
    bool isMarkFirst = false; // before the text
};

// What a switch and a check box with their texts have in common: the whole row is pressed. `clicked` tells what a
// person did, `toggled` every change.
class ToggleRow : public Pressable {
    Q_OBJECT

public:
    void setText(const QString& text);
    void setHint(const QString& hint);
    void setBusy(bool isBusy); // a ring in place of the mark; takes no presses
    void setReadOnly(bool isReadOnly); // the texts stay as easy to read; takes no presses

protected:
    ToggleRow(const ToggleRowOptions& options, QWidget* mark, QWidget* parent);
    QWidget* mark() const { return mark_; }
    bool takesPresses() const override { return !isBusy_ && !isReadOnly_; }
    void paintEvent(QPaintEvent* /*event*/) override { } // the mark shows the focus: there is no room around it

private:
    QWidget* mark_;
    BusyRing* ring_;
    ElidedLabel *text_, *hint_;
    bool isBusy_ = false;
    bool isReadOnly_ = false;
};
