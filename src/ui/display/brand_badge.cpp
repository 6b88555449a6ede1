#include "ui/display/brand_badge.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

BrandBadge::BrandBadge(QWidget* parent)
    : QWidget(parent), logo_(new Wordmark({}, {104, 30})),
      name_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2, .alignment = Qt::AlignHCenter}))
{
    setFixedSize(104, 36);
    QHBoxLayout* row = rowIn(this, 0);
    row->addWidget(logo_);
    row->addWidget(name_, 1);
}

void BrandBadge::setBrand(std::optional<Brand> logo, const QString& name, const QColor& colorOfLogo)
{
    logo_->setBrand(logo, colorOfLogo);
    logo_->setVisible(logo.has_value());
    name_->setText(name);
    name_->setVisible(!logo);
    const int side = logo ? 0 : 10;
    layout()->setContentsMargins(side, 0, side, 0);
    setHint(this, u"Бренд: "_s + name);
    update();
}

void BrandBadge::paintEvent(QPaintEvent* /*event*/)
{
    if (name_->isHidden())
        return;
    QPainter painter(this);
    drawBox(painter, rect(), 8, {}, colorsOf(this).outline);
}
