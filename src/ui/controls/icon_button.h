#pragma once

#include "ui/display/spinner.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"

enum class IconButtonKind { plain, outlined, tonal, filled };

struct IconButtonOptions {
    QString icon;
    QString hint; // also its name for screen readers; it shows on a disabled button, too, and may say why it is so
    IconButtonKind kind = IconButtonKind::plain;
    int size = 36; // 28 to 48
    int width = 0; // of a wider one
    int iconSize = 20;
    bool isRound = false; // a plain one always is
};

// new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s})
class IconButton : public Pressable {
    Q_OBJECT

public:
    explicit IconButton(IconButtonOptions options, QWidget* parent = nullptr);

    void setIcon(const QString& icon);
    void setHint(const QString& hint);
    void setColor(QColor UiColors::*color); // of the pictogram; null: the usual one
    void setColor(const QColor& color); // one that the theme does not know, as of a status
    void setBusy(bool isBusy); // a ring in place of the pictogram
    bool isBusy() const { return spinner_.isActive(); }

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    bool takesPresses() const override { return !isBusy(); }
    void paintEvent(QPaintEvent* event) override;

private:
    IconButtonOptions options_;
    QColor UiColors::*role_ = nullptr;
    QColor color_;
    Spinner spinner_;
};
