#include "specification/profiles/selected_profiles_strip.h"

#include "specification/profiles/profile_texts.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/display/picture_box.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/sideways_row.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr QSize stripCardSize(164, 156);
static constexpr int lowCardHeight = 30;

static PictureBoxContent sectionOf(const ProfileChoiceRow& row)
{
    if (!row.element)
        return {.icon = row.icon, .title = row.hint};
    return {.picture = row.drawingUrl,
        .isLoading = row.isDrawingLoading,
        .icon = u"image_not_supported"_s,
        .title = row.isDrawingFailed ? u"Не удалось загрузить"_s : u"Нет чертежа"_s};
}

ProfileStripCard::ProfileStripCard(QWidget* parent)
    : Card({.isClickable = true, .padding = 8, .radius = 12}, parent),
      title_(new ElidedLabel({}, {.size = 11, .weight = Weight::bold})),
      subtitle_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText})), section_(new PictureBox)
{
    setFixedSize(stripCardSize);
    setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    auto* column = columnIn(this, 2);
    column->addWidget(title_);
    column->addWidget(subtitle_);
    column->addSpacing(6);
    column->addWidget(section_, 1);
}

void ProfileStripCard::setLow(bool isLow)
{
    auto* parts = static_cast<QBoxLayout*>(layout());
    parts->setDirection(isLow ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    parts->setSpacing(isLow ? 6 : 2);
    const int above = isLow ? 0 : 8;
    setContentsMargins(8, above, isLow ? 2 : 8, above);
    section_->setVisible(!isLow);
    setMinimumSize(isLow ? QSize(0, lowCardHeight) : stripCardSize);
    setMaximumSize(isLow ? QSize(QWIDGETSIZE_MAX, lowCardHeight) : stripCardSize);
}

void ProfileStripCard::show(const ProfileChoiceRow& row)
{
    row_ = row;
    title_->setText(row.title);
    subtitle_->setText(profileStripSubtitle(row));
    section_->set(sectionOf(row));
    setClickable(row.isTappable);
    setObjectName(profileGalleryKey(row));
    setAccessibleName(row.title + u": "_s + profileStripSubtitle(row));
    setHint(this, row.element ? QString() : row.hint); // a low card has no other place for it
}

// A card that is on its way.
class SelectedProfilesStrip::Placeholder : public QWidget {
public:
    explicit Placeholder(int index) : index_(index) { setLow(false); }
    void setLow(bool isLow) { setFixedSize(isLow ? QSize(96, lowCardHeight) : stripCardSize); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const auto tint = [&](qreal more) {
            return mixed(colors.surface, colors.secondaryText, 0.16 + 0.04 * index_ + more);
        };
        QPainter painter(this);
        drawBox(painter, rect(), 12, colors.surface, colors.outline);
        drawBox(painter, QRectF(8, height() == lowCardHeight ? 10 : 8, 46, 10), 5, tint(0));
        if (height() == lowCardHeight)
            return;
        drawBox(painter, QRectF(8, 24, 64, 10), 5, tint(0.04));
        drawBox(painter, QRectF(rect()).adjusted(8, 42, -8, -8), 10, tint(0));
    }

private:
    int index_;
};

SelectedProfilesStrip::SelectedProfilesStrip(QWidget* parent)
    : ConstructorSurface(parent),
      heading_(new ElidedLabel(u"Выбранные профили"_s, {.size = 12, .weight = Weight::medium})),
      cards_(new SidewaysRow(10))
{
    setObjectName(u"constructor-selected-profiles-strip"_s);
    auto* column = columnIn(this, 8, {12, 10, 12, 10});
    column->addWidget(heading_);
    column->addWidget(cards_);
    for (int index = 0; index < 3; ++index) {
        placeholders_.append(new Placeholder(index));
        cards_->row()->addWidget(placeholders_.last());
    }
    cards_->row()->addStretch();
}

void SelectedProfilesStrip::show(const QList<ProfileChoiceRow>& rows, bool isLoading)
{
    const auto count = isLoading ? 0 : rows.size();
    while (shown_.size() > count)
        delete shown_.takeLast();
    while (shown_.size() < count) {
        auto* card = new ProfileStripCard;
        card->setLow(isLow_);
        cards_->row()->insertWidget(int(shown_.size()), card);
        shown_.append(card);
        connect(card, &Card::clicked, this, [this, card] { emit opened(ProfileChoiceRow(card->row())); });
    }
    for (qsizetype at = 0; at < count; ++at)
        shown_[at]->show(rows[at]);
    for (Placeholder* placeholder : std::as_const(placeholders_))
        placeholder->setVisible(isLoading);
}

void SelectedProfilesStrip::setLow(bool isLow)
{
    if (std::exchange(isLow_, isLow) == isLow)
        return;
    heading_->setVisible(!isLow);
    const int above = isLow ? 6 : 10;
    layout()->setContentsMargins(12, above, 12, above);
    for (ProfileStripCard* card : std::as_const(shown_))
        card->setLow(isLow);
    for (Placeholder* placeholder : std::as_const(placeholders_))
        placeholder->setLow(isLow);
    // What changes its size before it was shown tells nobody.
    cards_->row()->invalidate();
    cards_->updateGeometry();
}

SelectedProfilesMenuButton::SelectedProfilesMenuButton(QWidget* parent)
    : IconButton({.icon = u"view_carousel"_s, .hint = u"Выбранные профили"_s}, parent)
{
    connect(this, &IconButton::clicked, this, &SelectedProfilesMenuButton::openMenu);
}

Task<> SelectedProfilesMenuButton::openMenu()
{
    QList<MenuEntry<int>> entries;
    for (int at = 0; at < rows_.size(); ++at) {
        const ProfileChoiceRow& row = rows_[at];
        entries.append({at,
            {.text = row.title,
                .detail = profileStripSubtitle(row),
                .icon = row.element ? u"view_in_ar"_s : row.icon,
                .isEnabled = row.isTappable}});
    }
    const QList<ProfileChoiceRow> rows = rows_; // may be replaced while the menu is open
    if (const auto at = co_await showMenuAt<int>(*this, rect(), entries))
        emit opened(ProfileChoiceRow(rows[*at]));
}
