#pragma once

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"

// A pictogram and a text that takes as many lines as it needs.
class DetailLine : public QWidget {
    Q_OBJECT

public:
    explicit DetailLine(const QString& icon, const QString& text = {}, QWidget* parent = nullptr);
    DetailLine(const QString& icon, ElidedLabel* text); // one that can be copied, say
    void setText(const QString& text);
    void setIcon(const QString& icon) { icon_->setIcon(icon); }
    template <typename Color> void setColor(Color color) // of both: a role of the theme, or a colour of its own
    {
        icon_->setColor(color);
        text_->setColor(color);
    }

private:
    IconView* icon_;
    ElidedLabel* text_;
};

// Its small form for cards: one muted line. A single widget, because lists show hundreds of them.
class CardInfoRow : public ElidedLabel {
    Q_OBJECT

public:
    explicit CardInfoRow(const QString& icon, const QString& text = {}, QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString icon_;
};
