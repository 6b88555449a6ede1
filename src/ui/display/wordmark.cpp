#include "ui/display/wordmark.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct BrandWords {
    Brand brand;
    QString name;
    QStringList spellings;
};

const QList<BrandWords> profileBrands{
    {Brand::grain, u"Grain"_s, {u"grain"_s, u"грейн"_s, u"грайн"_s}},
    {Brand::veka, u"VEKA"_s, {u"veka"_s, u"века"_s}},
};

const QList<BrandWords> hardwareBrands{
    {Brand::accado, u"ACCADO"_s, {u"accado"_s, u"аккадо"_s, u"акада"_s}},
    {Brand::maco, u"MACO"_s, {u"maco"_s, u"мако"_s}},
    {Brand::futuruss, u"Futuruss"_s, {u"futuruss"_s, u"futurus"_s, u"футурусс"_s}},
    {Brand::roto, u"Roto"_s, {u"roto"_s, u"рото"_s}},
    {Brand::winkhaus, u"Winkhaus"_s, {u"winkhaus"_s, u"winhouse"_s, u"winghouse"_s, u"винкхаус"_s, u"винхаус"_s}},
};

std::optional<Brand> brandAmong(const QList<BrandWords>& brands, const QString& text)
{
    const QString words = text.toLower();
    for (const BrandWords& brand : brands)
        for (const QString& spelling : brand.spellings)
            if (words.contains(spelling))
                return brand.brand;
    return std::nullopt;
}

QFont wordmarkFont(int height)
{
    QFont font = textFont(std::max(9, height * 2 / 3), Weight::bold);
    font.setLetterSpacing(QFont::AbsoluteSpacing, 0.3);
    return font;
}

} // namespace

QString nameOf(Brand brand)
{
    for (const QList<BrandWords>& brands : {profileBrands, hardwareBrands})
        for (const BrandWords& words : brands)
            if (words.brand == brand)
                return words.name;
    return {};
}

std::optional<Brand> resolveProfileBrandLogo(const QString& name, const QString& brand)
{
    return brandAmong(profileBrands, brand + u' ' + name);
}

std::optional<Brand> resolveHardwareBrand(const QString& brand, const QString& systemCode, const QString& series)
{
    return brandAmong(hardwareBrands, brand + u' ' + systemCode + u' ' + series);
}

QPixmap wordmarkPicture(std::optional<Brand> brand, const QWidget& place, int height)
{
    if (!brand)
        return {};
    const QFont font = wordmarkFont(height);
    const int width = int(std::ceil(QFontMetricsF(font).horizontalAdvance(nameOf(*brand)))) + 1;
    QPixmap picture(QSize(width, height) * place.devicePixelRatioF());
    picture.setDevicePixelRatio(place.devicePixelRatioF());
    picture.fill(Qt::transparent);
    QPainter painter(&picture);
    painter.setFont(font);
    painter.setPen(colorsOf(&place).secondaryText);
    drawLine(painter, QRectF(0, 0, width, height), nameOf(*brand));
    return picture;
}

Wordmark::Wordmark(std::optional<Brand> brand, QSize size, QWidget* parent) : QWidget(parent)
{
    setFixedSize(size);
    setBrand(brand);
}

void Wordmark::setBrand(std::optional<Brand> brand, const QColor& color)
{
    brand_ = brand;
    color_ = color;
    setAccessibleName(brand ? nameOf(*brand) : QString());
    update();
}

void Wordmark::paintEvent(QPaintEvent* /*event*/)
{
    if (!brand_)
        return;
    QFont font = wordmarkFont(height());
    while (font.pixelSize() > 8 && QFontMetricsF(font).horizontalAdvance(nameOf(*brand_)) > width())
        font.setPixelSize(font.pixelSize() - 1);
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setFont(font);
    painter.setPen(color_.isValid() ? legible(color_, colors) : colors.secondaryText);
    drawLine(painter, rect(), nameOf(*brand_));
}

ProfileSystemLabel::ProfileSystemLabel(const QString& name, const QString& brand, QWidget* parent) : QWidget(parent)
{
    auto* row = rowIn(this, 10);
    if (const auto logo = resolveProfileBrandLogo(name, brand))
        row->addWidget(new Wordmark(logo));
    row->addWidget(new ElidedLabel(name), 1);
}
