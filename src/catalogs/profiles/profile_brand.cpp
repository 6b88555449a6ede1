#include "catalogs/profiles/profile_brand.h"

#include "ui/display/elided_label.h"
#include "ui/display/wordmark.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

QString normalizeProfileBrand(const QString& brand)
{
    const QString name = brand.trimmed().toLower();
    if (name == "veka"_L1 || name == u"века"_s)
        return u"veka"_s;
    return name == "grain"_L1 || name == u"грайн"_s || name == "grand"_L1 ? u"grain"_s : name;
}

QString profileBrandLabel(const QString& brand)
{
    const QString key = normalizeProfileBrand(brand);
    if (key == "veka"_L1)
        return u"Века"_s;
    return key == "grain"_L1 ? u"Grain"_s : brand.trimmed();
}

ProfileSystemBrandBadge::ProfileSystemBrandBadge(QWidget* parent)
    : QWidget(parent), logo_(new Wordmark({}, {104, 30})),
      name_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2, .alignment = Qt::AlignHCenter}))
{
    setFixedSize(104, 36);
    QHBoxLayout* row = rowIn(this, 0);
    row->addWidget(logo_);
    row->addWidget(name_, 1);
}

void ProfileSystemBrandBadge::setBrand(const QString& brand)
{
    const QString key = normalizeProfileBrand(brand);
    const bool isVeka = key == "veka"_L1, hasLogo = isVeka || key == "grain"_L1;
    const QString name = key.isEmpty() ? u"Профиль"_s : profileBrandLabel(brand);
    logo_->setBrand(isVeka ? Brand::veka : Brand::grain);
    logo_->setVisible(hasLogo);
    name_->setText(name);
    name_->setVisible(!hasLogo);
    const int side = hasLogo ? 0 : 10;
    layout()->setContentsMargins(side, 0, side, 0);
    setHint(this, u"Бренд: "_s + name);
    setElementKey(this, u"profile-system-brand-logo-"_s + (hasLogo ? key : u"fallback"_s));
    update();
}

void ProfileSystemBrandBadge::paintEvent(QPaintEvent* /*event*/)
{
    if (name_->isHidden())
        return;
    QPainter painter(this);
    drawBox(painter, rect(), 8, {}, colorsOf(this).outline);
}
