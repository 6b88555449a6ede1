#include "catalogs/settings_dialog/elements_section.h"

#include "catalogs/settings_dialog/element_row.h"
#include "ui/controls/expandable_box.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/state_panel.h"

using namespace Qt::StringLiterals;

namespace {

struct ElementTexts {
    QString title, whenEmpty, moreWhenEmpty;
};

const ElementTexts& elementTexts(ProfileSystemElementRole role)
{
    using enum ProfileSystemElementRole;
    static const QMap<ProfileSystemElementRole, ElementTexts> texts{
        {frame, {u"Рамы"_s, u"Нет рам"_s, u"Для этой системы пока нет активных рамных профилей."_s}},
        {sash, {u"Створки"_s, u"Нет створок"_s, u"Для этой системы пока нет активных створочных профилей."_s}},
        {stulp, {u"Штульпы"_s, u"Нет штульпов"_s, u"Для этой системы пока нет активных штульповых профилей."_s}},
        {mullion, {u"Импосты"_s, u"Нет импостов"_s, u"Для этой системы пока нет активных импостов."_s}},
        {glazingBead, {u"Штапики"_s, u"Нет штапиков"_s, u"Для этой системы пока нет активных штапиков."_s}},
        {reinforcement,
            {u"Армирование"_s, u"Нет армирования"_s, u"Для этой системы пока нет активного армирования."_s}},
        {additional,
            {u"Дополнительные профили"_s, u"Нет дополнительных профилей"_s,
                u"Для этой системы пока нет активных дополнительных профилей."_s}},
        {component,
            {u"Комплектующие"_s, u"Нет комплектующих"_s, u"Для этой системы пока нет активных комплектующих."_s}},
    };
    return *texts.constFind(role);
}

} // namespace

ElementsSection::ElementsSection(ProfileSettingsState& state, ProfileSystemElementRole role)
    : ProfileSection(state, u"profile-production-%1-content"_s.arg(nameOf(role))), role_(role),
      title_(headingLabel(elementTexts(role).title)), summary_(noteLabel({}))
{
    content()->addWidget(title_);
    block_ = addColumn(content(), 16);
    content()->addWidget(summary_);
}

ElementRow* ElementsSection::makeRow(const QString& elementId)
{
    return new ElementRow(state(), elementId);
}

RowSource ElementsSection::rowsFor(const QList<ProductionElement>& elements)
{
    return rowsOf(
        elements, &ProductionElement::id, [this](const ProductionElement& element) { return makeRow(element.id); },
        [](ElementRow* row, const ProductionElement& element) { row->refresh(element); });
}

RowSource ElementsSection::headingOfUnused(qsizetype count)
{
    const QString key = u"profile-elements-disabled-"_s + nameOf(role_);
    const auto make = [this, key](qsizetype) {
        auto* heading = setElementKey(new ExpandableBox({}, u"Показать отключённые позиции"_s), key);
        heading->setOpen(isUnusedShown_);
        connect(heading, &ExpandableBox::openChanged, this, [this](bool isOpen) {
            isUnusedShown_ = isOpen;
            refresh();
        });
        return heading;
    };
    return rowsOf(
        count > 0 ? QList{count} : QList<qsizetype>(), [key](qsizetype) { return key; }, make,
        [](ExpandableBox* heading, qsizetype unused) { heading->setTitle(u"Не используются (%1)"_s.arg(unused)); });
}

void ElementsSection::refresh()
{
    QList<ProductionElement> used, unused;
    for (const ProductionElement& element : elementsOfRole(state().settings(), role_))
        (element.isEnabled ? used : unused).append(element);
    const qsizetype count = used.size() + unused.size();
    const ElementTexts& texts = elementTexts(role_);
    title_->setVisible(count > 0 || block_->count() > 0);
    const auto offered = std::ranges::count_if(used, &ProductionElement::isOffered);
    showList(u"Доступно для производства: %1 из %2"_s.arg(offered).arg(count),
        joined({rowsFor(used), headingOfUnused(unused.size()),
            rowsFor(isUnusedShown_ ? unused : QList<ProductionElement>())}),
        {.icon = u"view_column"_s, .title = texts.whenEmpty, .text = texts.moreWhenEmpty});
}

void ElementsSection::showList(const QString& summary, const RowSource& source, const StatePanelOptions& whenEmpty)
{
    summary_->setText(summary);
    summary_->setVisible(!summary.isEmpty() && !source.keys.isEmpty());
    showRows(source, whenEmpty);
}
