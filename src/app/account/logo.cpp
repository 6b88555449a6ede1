#include "app/account/logo.h"

#include "ui/theme/colors.h"

#include <QPainter>

using namespace Qt::StringLiterals;

Logo* Logo::wordmark(int height, QWidget* parent)
{
    return new Logo(u"rivton-wordmark"_s, {height * 5.0373896470588235, qreal(height)}, u"Rivton"_s, parent);
}

Logo* Logo::full(int width, QWidget* parent)
{
    return new Logo(
        u"rivton"_s, {qreal(width), width / 4.056243514368002}, u"Rivton, конструктор для оконного бизнеса"_s, parent);
}

Logo::Logo(const QString& asset, QSizeF size, const QString& spoken, QWidget* parent)
    : QWidget(parent), asset_(asset), size_(size)
{
    setAccessibleName(spoken);
    QSizePolicy policy(QSizePolicy::Preferred, QSizePolicy::Fixed);
    policy.setHeightForWidth(true);
    setSizePolicy(policy);
    setMaximumWidth(qCeil(size.width()));
}

int Logo::heightForWidth(int width) const
{
    return qCeil(std::min(size_.height(), width * size_.height() / size_.width()));
}

void Logo::paintEvent(QPaintEvent*)
{
    const QString file = u":/assets/logos/"_s + asset_ + (colorsOf(this).isDark ? u"-on-dark.svg"_s : u".svg"_s);
    if (std::exchange(drawn_, file) != file)
        renderer_.load(file);
    QPainter painter(this);
    const QSizeF fitted = size_.scaled(QSizeF(size()).boundedTo(size_), Qt::KeepAspectRatio);
    renderer_.render(&painter, QRectF({0, (height() - fitted.height()) / 2}, fitted));
}
