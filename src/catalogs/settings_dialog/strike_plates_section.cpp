/*
 * Lists the hardware systems in the state as expandable boxes and opens one of them at the start,
 * by preference one that needs attention. refresh() feeds the list from the settings, and
 * placeOf() leads from a save problem to the dropdown it concerns. The strike plates have a
 * loading state of their own, which showLoad() displays and repeatLoad() starts again.
 */
#include "catalogs/settings_dialog/strike_plates_section.h"

#include "catalogs/settings_dialog/strike_hardware_box.h"
#include "catalogs/settings_dialog/strike_status.h"
#include "ui/display/elided_label.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

StrikePlatesSection::StrikePlatesSection(ProfileSettingsState& state)
    : ProfileSection(state, u"profile-production-strike-plates-content"_s)
{
    QVBoxLayout* heading = addColumn(content(), 4);
    heading->addWidget(headingLabel(u"Ответные планки"_s));
    heading->addWidget(noteLabel(u"Здесь показаны только оконные системы фурнитуры, включённые в справочниках этого "
                                 "производства. Выбор действует только для %1."_s.arg(state.profileSystemName())));
}

// The first one that the member has to look at, else the first.
static QString hardwareToOpen(const ProfileSettings& settings)
{
    const QList<ProfileStrikeHardwareSystem>& systems = settings.strikePlates.value.hardwareSystems;
    // A pending choice and missing data count alike here, so the order of the list decides between
    // them.
    for (const ProfileStrikeHardwareSystem& system : systems)
        if (strikeStatus(settings, system).needsAttention)
            return system.hardwareSystemId;
    return systems.isEmpty() ? QString() : systems.first().hardwareSystemId;
}

void StrikePlatesSection::refresh()
{
    const ProfileSettings& settings = state().settings();
    // The id is used only when a box is made, so a refresh leaves boxes that exist as open or
    // closed as they are. It is held by value because the lazy list can make a box after this call
    // has ended.
    const auto make = [this, open = hardwareToOpen(settings)](const ProfileStrikeHardwareSystem& system) {
        auto* box = new StrikeHardwareBox(state(), system);
        box->setOpen(system.hardwareSystemId == open);
        return box;
    };
    showRows(rowsOf(settings.strikePlates.value.hardwareSystems, &ProfileStrikeHardwareSystem::hardwareSystemId, make,
                 [](StrikeHardwareBox* box, const ProfileStrikeHardwareSystem& system) { box->refresh(system); }),
        {.icon = u"settings_input_component"_s,
            .title = u"Нет включённых систем фурнитуры"_s,
            .text =
                u"Сначала включите оконную систему фурнитуры в справочниках производства. Выключенные системы здесь "
                "не показываются."_s});
}

QWidget* StrikePlatesSection::placeOf(const SettingsProblem& problem)
{
    // The key begins with the hardware id: "a::b" would give "a".
    const QString hardwareId = problem.strikeSelection.section(u"::"_s, 0, 0);
    if (!rows()->row(hardwareId))
        rows()->scrollTo(hardwareId); // makes it
    if (auto* box = qobject_cast<StrikeHardwareBox*>(rows()->row(hardwareId)))
        box->setOpen(true);
    // Has to match the key that StrikeSettingRow gives its dropdown. The answer is null when there
    // is no such dropdown, as for a plate found automatically.
    return findChild<DropdownField*>(u"profile-strike-choice-"_s + problem.strikeSelection);
}

void StrikePlatesSection::showLoad(LoadView& view)
{
    const auto& plates = state().settings().strikePlates;
    view.setErrorLook({.icon = u"error_outline"_s,
        .title = u"Не удалось загрузить ответные планки"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s});
    view.show(plates.isLoading, plates.error);
}

void StrikePlatesSection::repeatLoad()
{
    state().retryProfileStrikePlates();
}
