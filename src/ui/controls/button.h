#pragma once

#include "ui/display/spinner.h"
#include "ui/pressable.h"

enum class ButtonKind {
    filled, // the one main button of a view
    tonal,
    outlined,
    text,
    destructive, // filled in the error colour
    destructiveText
};

struct ButtonOptions {
    QString text;
    QString icon = {}; // before the text
    QString iconAfter = {};
    ButtonKind kind = ButtonKind::tonal;
    int height = 36; // 32 to 48
    QString busyText = {}; // "Сохранение..."; without one the ring stands beside or in place of the text
    bool isWide = false; // takes the whole width it can get
};

// new Button({.text = u"Сохранить"_s, .kind = ButtonKind::filled, .busyText = u"Сохранение..."_s})
class Button : public Pressable {
    Q_OBJECT

public:
    explicit Button(ButtonOptions options, QWidget* parent = nullptr);

    void setText(const QString& text);
    void setIcon(const QString& icon);
    void setKind(ButtonKind kind);
    // Takes no presses but keeps the focus, so that Enter works again afterwards.
    void setBusy(bool isBusy);
    bool isBusy() const { return spinner_.isActive(); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    bool takesPresses() const override { return !isBusy(); }
    void paintEvent(QPaintEvent* event) override;

private:
    struct Look;
    Look look() const;
    void showText();
    int widthFor(const QString& text, bool hasIcon) const;
    void drawContent(QPainter& painter, const QColor& color);
    void drawRing(QPainter& painter, qreal left, const QColor& color);

    ButtonOptions options_;
    Spinner spinner_;
};
