#include "catalogs/settings_dialog/mullions_section.h"

#include "catalogs/settings_dialog/allowance_block.h"
#include "catalogs/settings_dialog/link_row.h"
#include "catalogs/settings_dialog/mullion_row.h"
#include "catalogs/settings_dialog/setting_choice.h"
#include "catalogs/settings_dialog/setting_field.h"
#include "core/json.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"

using namespace Qt::StringLiterals;

MullionsSection::MullionsSection(ProfileSettingsState& state)
    : ElementsSection(state, ProfileSystemElementRole::mullion)
{
    block()->addWidget(new AllowanceBlock(state, ProfileSetting::mullionAllowance,
        u"profile-mullion-machining-allowance-per-end-field"_s,
        {.title = u"Припуск на обработку импоста"_s,
            .text =
                u"Это настройка именно импоста, а не сварочного шва. Если поле пусто, используется точный каталожный "
                "припуск конкретного узла."_s,
            .label = u"Припуск на обработку, на каждый конец"_s}));
    if (isVekaSoftline(objectOf(state.settings().entry, u"profile_system")))
        addMountingRule();
    else
        block()->addWidget(new NoteBox(
            {.text = u"Отдельные правила соединения импостов для этой профильной системы пока не заведены."_s}));
}

void MullionsSection::addMountingRule()
{
    QVBoxLayout* rule = addColumn(block(), 12);
    rule->addWidget(new ElidedLabel(u"Правило импоста VEKA Softline"_s, {.weight = Weight::medium}));
    addNarrowField(rule, new SettingChoice(state(), ProfileSetting::horizontalMullions));
    rule->addWidget(noteLabel(u"Соединение вертикального импоста с рамой выбирается ниже у конкретного импоста из "
                              "включённых комплектующих. Общего шаблона для всех импостов больше нет."_s));
}

ElementRow* MullionsSection::makeRow(const QString& elementId)
{
    return new MullionRow(state(), elementId);
}

QWidget* MullionsSection::placeOf(const SettingsProblem& problem)
{
    const QList<ProductionLink>& links = state().settings().links;
    const auto link = std::ranges::find(links, problem.linkId, &ProductionLink::id);
    if (link == links.end())
        return ElementsSection::placeOf(problem);
    if (!rows()->row(link->source.id))
        rows()->scrollTo(link->source.id); // makes it
    return linkFieldIn(*this, problem);
}
