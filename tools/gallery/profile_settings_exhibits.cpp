#include "catalogs/settings_dialog/profile_system_production_settings_screen.h"
#include "demo/catalogs/catalogs.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

#include <QAbstractButton>
#include <QCoreApplication>

using namespace Qt::StringLiterals;

namespace {

SampleMember& settingsMember()
{
    static SampleMember member;
    return member;
}

// The settings dialog of a profile system, at one of its sections.
Exhibit sectionExhibit(const QString& key, const QString& systemId = u"system-74"_s)
{
    const auto open = [key, systemId](QWidget& page) {
        QJsonObject entry{{u"profile_system_id"_s, systemId}};
        for (const QJsonObject& system : settingsMember().service.data<DemoCatalogs>().profileSystems)
            if (textOf(system, u"id") == systemId)
                entry.insert("profile_system"_L1, system);
        auto* dialog = new ProfileSystemProductionSettingsScreen(settingsMember(), demoMainProduction, entry);
        showDialog(page, dialog);
        const auto* save = dialog->findChild<QWidget*>(u"profile-production-save"_s);
        while (!save->isEnabled()) // it loads
            QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);
        dialog->findChild<QAbstractButton*>(u"profile-production-section-"_s + key)->click();
    };
    return Exhibit(
        u"profile-settings-"_s + key, [] { return new QWidget; }, open);
}

const Exhibit nonstandardSettings = sectionExhibit(u"nonstandard"_s);
const Exhibit strikePlateSettings = sectionExhibit(u"strike-plates"_s);
const Exhibit emptySettings = sectionExhibit(u"sashes"_s, u"unknown"_s); // a system without elements
const Exhibit frameSettings = sectionExhibit(u"frames"_s);
const Exhibit mullionSettings = sectionExhibit(u"mullions"_s);
const Exhibit beadSettings = sectionExhibit(u"glazing-beads"_s);
const Exhibit reinforcementSettings = sectionExhibit(u"reinforcement"_s);
const Exhibit componentSettings = sectionExhibit(u"components"_s);

} // namespace
