#pragma once

#include "ui/theme/colors.h"

#include <QWidget>

struct StatusChipOptions {
    QString text;
    QColor color; // of text, border and a light filling; the muted text colour when it is left out
    QString icon = {};
    bool isPill = false;
    QColor UiColors::*role = nullptr; // in place of the colour: one that follows the theme
};

QSize sizeOfStatusChip(const StatusChipOptions& options);
void drawStatusChip(QPainter& painter, const QRectF& place, const StatusChipOptions& options, const UiColors& colors);

// A small coloured label: what state something is in.
class StatusChip : public QWidget {
    Q_OBJECT

public:
    explicit StatusChip(StatusChipOptions options = {}, QWidget* parent = nullptr);

    void set(const StatusChipOptions& options);
    QString text() const { return options_.text; }

    QSize sizeHint() const override { return sizeOfStatusChip(options_); }
    QSize minimumSizeHint() const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    StatusChipOptions options_;
};
