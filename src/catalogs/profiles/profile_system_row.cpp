#include "catalogs/profiles/profile_system_row.h"

#include "catalog_data/profile_systems.h"
#include "catalogs/profiles/profile_brand.h"
#include "catalogs/profiles/profile_system_entry.h"
#include "ui/controls/button.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/focus/second_press.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int sidePadding = 16, columnGap = 16;
enum Column { brandColumn, seriesColumn, logoColumn, productionColumn, actionsColumn };

// The columns keep their shares of the width, whatever stands in them.
QWidget* addCell(QHBoxLayout* row, Column column)
{
    constexpr int shares[]{4, 4, 3, 4, 2};
    auto* cell = new QWidget;
    cell->setSizePolicy(QSizePolicy::Ignored, QSizePolicy::Preferred);
    row->addWidget(cell, shares[column]);
    return cell;
}

QAbstractButton* actionButton(bool isCard, const QString& icon, const QString& text, const QString& hint)
{
    if (isCard)
        return new Button({.text = text, .icon = icon, .kind = ButtonKind::text});
    return new IconButton({.icon = icon, .hint = hint});
}

} // namespace

ProfileSystemsHeader::ProfileSystemsHeader()
{
    QHBoxLayout* row = rowIn(this, columnGap, {sidePadding, 12, sidePadding, 12});
    const QString captions[]{u"Бренд"_s, u"Серия"_s, {}, u"Производство"_s, u"Действия"_s};
    for (const Column column : {brandColumn, seriesColumn, logoColumn, productionColumn, actionsColumn})
        rowIn(addCell(row, column))
            ->addWidget(new ElidedLabel(captions[column],
                {.size = 12,
                    .weight = Weight::bold,
                    .color = &UiColors::secondaryText,
                    .alignment = column == actionsColumn ? Qt::AlignRight : Qt::AlignLeft}));
}

ProfileSystemRow::ProfileSystemRow(const QString& id, bool isCard)
    : isCard_(isCard), logo_(new ProfileSystemBrandBadge), inactiveMark_(new IconView(u"visibility_off"_s, 18)),
      brand_(new ElidedLabel({}, isCard ? TextLook{.size = 12} : TextLook{.weight = Weight::medium, .lines = 2})),
      series_(new ElidedLabel({}, isCard ? TextLook{.size = 16, .weight = Weight::bold} : TextLook{.lines = 2})),
      use_(setElementKey(new SwitchRow({.text = u"Используется"_s}), u"profile-system-production-switch-"_s + id)),
      default_(setElementKey(new ChoiceChip({}), u"profile-system-default-"_s + id)), type_(new StatusChip),
      inactive_(new StatusChip), grooveAxis_(new StatusChip), seal_(new StatusChip),
      edit_(actionButton(isCard, u"edit"_s, u"Редактировать"_s, u"Редактировать систему"_s)),
      profiles_(actionButton(isCard, u"layers"_s, u"Профили"_s, u"Профили системы"_s))
{
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred);
    if (isCard)
        buildCard();
    else
        buildLine();
    connect(use_, &SwitchRow::clicked, this, &ProfileSystemRow::enabledWanted);
    ignoreSecondPress(default_); // it would take the default away again
    connect(default_, &ChoiceChip::clicked, this, [this] { emit defaultWanted(!default_->isChecked()); });
    connect(edit_, &QAbstractButton::clicked, this, &ProfileSystemRow::editWanted);
    connect(profiles_, &QAbstractButton::clicked, this, &ProfileSystemRow::profilesWanted);
}

void ProfileSystemRow::buildLine()
{
    QHBoxLayout* row = rowIn(this, columnGap, {sidePadding, 10, sidePadding, 10});
    rowIn(addCell(row, brandColumn))->addWidget(brand_);
    rowIn(addCell(row, seriesColumn))->addWidget(series_);
    rowIn(addCell(row, logoColumn))->addWidget(logo_, 0, Qt::AlignLeft);
    auto* production = new FlowLayout(addCell(row, productionColumn), {.gap = 8, .lineGap = 6});
    for (QWidget* part : std::initializer_list<QWidget*>{use_, default_, inactive_, grooveAxis_, seal_, type_})
        production->addWidget(part);
    QHBoxLayout* actions = rowIn(addCell(row, actionsColumn), 4);
    actions->addWidget(inactiveMark_);
    actions->addStretch(1);
    actions->addWidget(edit_);
    actions->addWidget(profiles_);
}

void ProfileSystemRow::buildCard()
{
    QVBoxLayout* column = columnIn(this, 12, {sidePadding, 12, sidePadding, 12});
    QHBoxLayout* head = addRow(column, 12);
    head->addWidget(logo_);
    QVBoxLayout* names = addColumn(head, 2, 1);
    QHBoxLayout* title = addRow(names, 6);
    title->addWidget(inactiveMark_);
    title->addWidget(series_, 1);
    names->addWidget(brand_);
    head->addWidget(use_, 0, Qt::AlignVCenter);
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips, {.gap = 8, .lineGap = 6});
    for (QWidget* part : std::initializer_list<QWidget*>{type_, inactive_, grooveAxis_, seal_, default_})
        flow->addWidget(part);
    column->addWidget(chips);
    QHBoxLayout* actions = addRow(column, 8);
    actions->addWidget(edit_);
    actions->addWidget(profiles_);
    actions->addStretch(1);
}

void ProfileSystemRow::refresh(const QJsonObject& system, Rights rights, bool isChosen, bool isBusy)
{
    isActive_ = isActiveSystem(system);
    isChosen_ = isChosen;
    showNames(system);
    showChips(system);
    const bool isUsed = isEnabledInProduction(system);
    use_->setChecked(isUsed);
    use_->setEnabled(rights.maySwitch);
    use_->setBusy(isBusy);
    default_->setVisible(isWindowSystem(system));
    const bool isDefault = isProductionDefault(system);
    default_->set({.text = u"По умолчанию"_s, .icon = isDefault ? u"star"_s : u"star_border"_s});
    default_->setChecked(isDefault);
    default_->setEnabled(rights.maySwitch && isUsed && !isBusy);
    edit_->setVisible(rights.mayEdit);
    update();
}

void ProfileSystemRow::showNames(const QJsonObject& system)
{
    const QString brand = textOf(system, u"brand"), series = textOf(system, u"series");
    const QString nameless = isCard_ ? u"Без названия"_s : u"—"_s;
    logo_->setBrand(brand);
    brand_->setText(brand.trimmed().isEmpty() ? u"—"_s : brand);
    series_->setText(series.trimmed().isEmpty() ? nameless : series);
    // Muted, not transparent: it must stay legible.
    brand_->setColor(isActive_ && !isCard_ ? &UiColors::text : &UiColors::secondaryText);
    series_->setColor(isActive_ ? &UiColors::text : &UiColors::secondaryText);
    setAccessibleName(profileSystemDisplayName(system));
}

void ProfileSystemRow::showChips(const QJsonObject& system)
{
    const auto show = [](StatusChip* chip, const QString& text, QColor UiColors::*role = nullptr) {
        chip->set({.text = text, .isPill = true, .role = role});
        chip->setVisible(!text.isEmpty());
    };
    inactiveMark_->setVisible(isCard_ && !isActive_);
    show(type_, isCard_ ? systemTypeLabel(system) : QString());
    show(inactive_, isActive_ ? QString() : u"Выключена в master"_s, &UiColors::attention);
    show(grooveAxis_, grooveAxisLabel(system));
    show(seal_, sealThicknessLabel(system));
}

void ProfileSystemRow::keyPressEvent(QKeyEvent* event)
{
    const bool isEnter = event->key() == Qt::Key_Return || event->key() == Qt::Key_Enter;
    if (isEnter && !event->isAutoRepeat())
        emit profilesWanted();
    else
        Pressable::keyPressEvent(event);
}

void ProfileSystemRow::mouseDoubleClickEvent(QMouseEvent* event)
{
    if (event->button() == Qt::LeftButton)
        emit profilesWanted();
}

void ProfileSystemRow::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    constexpr int radius = 8;
    QColor filling = isActive_ ? colors.surface : mixed(colors.surface, colors.text, hoverShare);
    if (isChosen_)
        filling = mixed(filling, colors.main, choiceShare);
    QPainter painter(this);
    drawBox(painter, rect(), radius, filling, isCard_ ? colors.outline : QColor());
    drawBox(painter, rect(), radius, stateLayer(colors.text));
    if (showsFocus())
        drawFocusRing(painter, rect(), radius, colors);
}
