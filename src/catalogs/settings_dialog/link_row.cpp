#include "catalogs/settings_dialog/link_row.h"

#include "catalogs/settings/link_assignments.h"
#include "ui/beside_or_below.h"
#include "ui/controls/check_row.h"
#include "ui/controls/switch_row.h"
#include "ui/display/detail_line.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/fields/number_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

LinkRow::LinkRow(ProfileSettingsState& state, const ProductionLink& link)
    : state_(state), linkId_(link.id), inactive_(new DetailLine(u"info_outline"_s)),
      problem_(new DetailLine(u"error_outline"_s))
{
    setElementKey(this, u"profile-link-row-"_s + linkId_);
    auto* head = new QWidget;
    auto* parts = new BesideOrBelow(head, {.leastWidth = 620, .lineGap = 8});
    parts->addWidget(buildTexts(link));
    parts->addWidget(buildSwitches(link));
    inactive_->setColor(&UiColors::secondaryText);
    problem_->setColor(&UiColors::error);
    setElementKey(problem_, u"profile-link-problem"_s);
    QVBoxLayout* column = columnIn(this, 8);
    for (QWidget* part :
        {head, static_cast<QWidget*>(inactive_), buildFields(link.isComponent()), static_cast<QWidget*>(problem_)})
        column->addWidget(part);
}

QWidget* LinkRow::buildTexts(const ProductionLink& link)
{
    auto* texts = new QWidget;
    QVBoxLayout* column = columnIn(texts, 4);
    column->addWidget(new ElidedLabel(link.target.name, {.weight = Weight::bold, .lines = 0}));
    auto* details = new FlowLayout(nullptr, {.gap = 8, .lineGap = 4});
    if (!link.target.article.isEmpty())
        details->addWidget(noteLabel(link.target.article));
    if (const QString summary = linkApplicabilitySummary(link); !summary.isEmpty())
        details->addWidget(new StatusChip({.text = summary, .icon = u"rule"_s}));
    column->addLayout(details);
    return texts;
}

QWidget* LinkRow::buildSwitches(const ProductionLink& link)
{
    constexpr int defaultWidth = 210;
    const bool joinsFrame = linkSelectionSlot(link) == "vertical_frame_connection"_L1;
    isDefault_ = new CheckRow({.text = joinsFrame ? u"Выбран для соединения с рамой"_s : u"Основное назначение"_s});
    isDefault_->setFixedWidth(defaultWidth);
    isDefault_->setAccessibleName(u"%1: %2"_s.arg(isDefault_->text(), link.target.name));
    isEnabled_ = new SwitchRow({.text = u"Назначен"_s});
    isEnabled_->setAccessibleName(u"Назначен: "_s + link.target.name);
    setElementKey(isDefault_, u"profile-link-default-"_s + linkId_);
    setElementKey(isEnabled_, u"profile-link-enabled-"_s + linkId_);
    connect(isDefault_, &CheckRow::clicked, this,
        [this](bool isOn) { state_.change(withLinkDefault(state_.settings(), linkId_, isOn)); });
    connect(isEnabled_, &SwitchRow::clicked, this,
        [this](bool isOn) { state_.change(withLinkEnabled(state_.settings(), linkId_, isOn)); });

    auto* switches = new QWidget;
    QHBoxLayout* row = rowIn(switches, 16);
    row->addWidget(isDefault_, 0, Qt::AlignVCenter);
    row->addStretch(1);
    row->addWidget(isEnabled_, 0, Qt::AlignVCenter);
    return switches;
}

TextField* LinkRow::addField(TextField* field, const QString& name, int width,
    ProfileSettings (*edit)(ProfileSettings settings, const QString& linkId, const QString& typed))
{
    setElementKey(field, u"profile-link-%1-%2"_s.arg(name, linkId_));
    field->setFixedWidth(width);
    fields_->layout()->addWidget(field);
    connect(field, &TextField::edited, this,
        [this, edit](const QString& typed) { state_.change(edit(state_.settings(), linkId_, typed)); });
    return field;
}

QWidget* LinkRow::buildFields(bool isComponent)
{
    fields_ = new QWidget;
    new FlowLayout(fields_, {.gap = 12, .alignment = Qt::AlignLeft | Qt::AlignTop});
    const QString whenEmpty = u"Пусто — значение каталога"_s;
    if (isComponent) {
        quantity_ =
            addField(new NumberField(Digits::withDecimals, {.label = u"Количество"_s, .hint = whenEmpty, .height = 36}),
                u"quantity"_s, 210, withLinkQuantity); // the hint has to fit
        unit_ = addField(new TextField({.label = u"Единица"_s, .hint = u"шт, пара, м или компл."_s, .height = 36}),
            u"unit"_s, 190, withLinkUnit);
    }
    notes_ = addField(new TextField({.label = u"Примечание производства"_s, .hint = whenEmpty, .height = 36}),
        u"notes"_s, 300, withLinkNotes);
    return fields_;
}

void LinkRow::refresh(const ProductionLink& link)
{
    const QString notice = inactiveLinkNotice(state_.settings(), link);
    const bool isActive = notice.isEmpty();
    inactive_->setText(notice);
    inactive_->setVisible(!isActive);
    isEnabled_->setChecked(link.isEnabled);
    isEnabled_->setEnabled(isActive);
    isDefault_->setChecked(link.isDefault);
    isDefault_->setEnabled(isActive && link.isEnabled);
    refreshFields(link, isActive);

    const auto& problem = state_.problem();
    const bool hasProblem = problem && problem->linkId == linkId_;
    problem_->setText(hasProblem ? problem->message : QString());
    problem_->setVisible(hasProblem);
}

void LinkRow::refreshFields(const ProductionLink& link, bool isActive)
{
    fields_->setVisible(link.isEnabled || link.isComponent());
    if (link.isComponent()) {
        quantity_->setText(link.quantity);
        unit_->setText(link.unit);
    }
    notes_->setText(link.notes);
    for (TextField* field : {quantity_, unit_, notes_})
        if (field)
            field->setReadOnly(!isActive);
}

QWidget* LinkRow::placeOf(const SettingsProblem& problem) const
{
    return problem.isAboutUnit ? unit_ : quantity_;
}

RowSource linkRows(ProfileSettingsState& state, const QList<ProductionLink>& links)
{
    return rowsOf(
        links, &ProductionLink::id, [&state](const ProductionLink& link) { return new LinkRow(state, link); },
        [](LinkRow* row, const ProductionLink& link) { row->refresh(link); });
}

QWidget* linkFieldIn(const QWidget& area, const SettingsProblem& problem)
{
    const auto* row = area.findChild<LinkRow*>(u"profile-link-row-"_s + problem.linkId);
    return row ? row->placeOf(problem) : nullptr;
}
