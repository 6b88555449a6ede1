#include "specification/profiles/selected_profiles_strip.h"

#include "specification/profiles/profile_texts.h"
#include "ui/controls/menu.h"
#include "ui/display/elided_label.h"
#include "ui/display/picture_box.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr QSize stripCardSize(164, 156);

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
    auto* column = columnIn(this, 2);
    column->addWidget(title_);
    column->addWidget(subtitle_);
    column->addSpacing(6);
    column->addWidget(section_, 1);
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
}

// A card that is on its way.
class SelectedProfilesStrip::Placeholder : public QWidget {
public:
    explicit Placeholder(int index) : index_(index) { setFixedSize(stripCardSize); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const auto tint = [&](qreal more) {
            return mixed(colors.surface, colors.secondaryText, 0.16 + 0.04 * index_ + more);
        };
        QPainter painter(this);
        drawBox(painter, rect(), 12, colors.surface, colors.outline);
        drawBox(painter, QRectF(8, 8, 46, 10), 5, tint(0));
        drawBox(painter, QRectF(8, 24, 64, 10), 5, tint(0.04));
        drawBox(painter, QRectF(rect()).adjusted(8, 42, -8, -8), 10, tint(0));
    }

private:
    int index_;
};

SelectedProfilesStrip::SelectedProfilesStrip(QWidget* parent) : ConstructorSurface(parent), cards_(new SidewaysRow(10))
{
    setObjectName(u"constructor-selected-profiles-strip"_s);
    auto* column = columnIn(this, 8, {12, 10, 12, 10});
    column->addWidget(new ElidedLabel(u"Выбранные профили"_s, {.size = 12, .weight = Weight::medium}));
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
        cards_->row()->insertWidget(int(shown_.size()), card);
        shown_.append(card);
        connect(card, &Card::clicked, this, [this, card] { emit opened(ProfileChoiceRow(card->row())); });
    }
    for (qsizetype at = 0; at < count; ++at)
        shown_[at]->show(rows[at]);
    for (Placeholder* placeholder : std::as_const(placeholders_))
        placeholder->setVisible(isLoading);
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
