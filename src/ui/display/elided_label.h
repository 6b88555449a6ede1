#pragma once

#include "ui/display/text_lines.h"
#include "ui/theme/colors.h"

#include <QLabel>

struct TextLook {
    int size = 14;
    Weight weight = Weight::normal;
    QColor UiColors::*color = &UiColors::text; // follows the theme
    int lines = 1; // what does not fit ends with "…"; 0 shows everything
    Qt::Alignment alignment = Qt::AlignLeft;
};

// Plain text, cut after its last line. The whole text then shows as a hint.
//
//     new ElidedLabel(client.name, {.weight = Weight::bold})
//     new ElidedLabel(order.notes, {.size = 12, .color = &UiColors::secondaryText, .lines = 3})
class ElidedLabel : public QLabel {
    Q_OBJECT

public:
    explicit ElidedLabel(const QString& text = {}, const TextLook& look = {}, QWidget* parent = nullptr);

    const TextLook& look() const { return look_; }
    void setLook(const TextLook& look);
    void setColor(QColor UiColors::*color);
    void setColor(const QColor& color); // one that the theme does not know, as of a status
    bool isCut() const;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;

protected:
    qsizetype letterAt(const QPointF& point) const;
    void choose(TextRange letters);
    TextRange chosen() const { return chosen_; }

    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    int naturalWidth() const;
    const TextLines& linesFor(int width) const;
    QPointF textPlace() const;
    int textWidth(int width) const;

    TextLook look_;
    QColor color_;
    TextRange chosen_;
    // Kept for the text and width that they were made for.
    mutable TextLines lines_;
    mutable QString brokenText_, measuredText_;
    mutable int brokenWidth_ = -1;
    mutable int naturalWidth_ = -1;
};

// The plain texts of a page.
ElidedLabel* headingLabel(const QString& text); // 16, bold
ElidedLabel* paragraphLabel(const QString& text); // 14, all of it
ElidedLabel* noteLabel(const QString& text); // 12, muted, all of it
