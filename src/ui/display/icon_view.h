#pragma once

#include "ui/theme/colors.h"

#include <QWidget>

// One pictogram as a part of a layout.
class IconView : public QWidget {
    Q_OBJECT

public:
    explicit IconView(const QString& icon = {}, int size = 20, QColor UiColors::*color = &UiColors::secondaryText,
        QWidget* parent = nullptr);

    void setIcon(const QString& icon);
    void setSize(int size);
    void setColor(QColor UiColors::*color);
    void setColor(const QColor& color); // one that the theme does not know

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString icon_;
    QColor UiColors::*role_;
    QColor color_;
};
