#pragma once

#include "ui/colors.h"
#include "ui/fonts.h"

#include <QLabel>
#include <QTextLayout>

struct TextLook {
    int size = 14;
    Weight weight = Weight::normal;
    QColor UiColors::* color = &UiColors::text; // follows the theme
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
    void setColor(QColor UiColors::* color);
    void setColor(const QColor& color); // one that the theme does not know, as of a status
    bool isCut() const;

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;
    int heightForWidth(int width) const override;

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    struct Lines {
        QTextLayout layout;
        QString text;
        int width = -1;
        int count = 0;
        bool isCut = false;
    };
    QString plainText() const;
    int naturalWidth() const;
    const Lines& linesFor(int width) const;
    void breakLines(int width) const;
    int textWidth(int width) const;
    int linePitch() const;

    TextLook look_;
    QColor color_;
    mutable Lines lines_;
    mutable QString measuredText_;
    mutable int naturalWidth_ = -1;
};

// The plain texts of a page.
ElidedLabel* headingLabel(const QString& text); // 16, bold
ElidedLabel* paragraphLabel(const QString& text); // 14, all of it
ElidedLabel* noteLabel(const QString& text); // 12, muted, all of it
