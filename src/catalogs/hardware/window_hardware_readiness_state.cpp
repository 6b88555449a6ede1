#include "catalogs/hardware/window_hardware_readiness_state.h"

#include "api/api_reply.h"
#include "catalog_data/hardware_systems.h"
#include "catalog_data/productions.h"
#include "catalogs/commissioning/hardware_onboarding.h"

using namespace Qt::StringLiterals;

const QString unknownReadiness = u"unknown"_s;

Task<> WindowHardwareReadinessState::loadProductionHardwareSettings()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString production = wantedProductionId_.isEmpty() ? productionId_ : wantedProductionId_, error;
    QList<QJsonObject> loaded;
    try {
        production = pickDefaultProductionId(co_await fetchActiveProductions(api_), production);
        if (!production.isEmpty())
            loaded = co_await fetchProductionHardwareSystems(
                api_, production, {.applicationScope = u"window"_s, .isEnabledOnly = true});
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить фурнитуру производства"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        if (production != productionId_)
            statuses_.clear();
        productionId_ = production;
        entries_ = loaded;
        loadOnboardingStatuses();
    }
    touch();
}

void WindowHardwareReadinessState::loadOnboardingStatuses()
{
    for (const QJsonObject& entry : std::as_const(entries_))
        if (const QString id = hardwareSystemIdOfEntry(entry); !id.isEmpty() && isPreviewableHardwareSystem(entry))
            loadOnboardingStatus(id);
}

Task<> WindowHardwareReadinessState::loadOnboardingStatus(QString id)
{
    const int load = load_.newest();
    QString status = statuses_.value(id, unknownReadiness);
    try {
        const QJsonObject onboarding = co_await getHardwareOnboarding(api_, productionId_, id);
        status = textOr(onboarding.value("status"_L1), previewStatusOfHardwareEntry(hardwareEntryWithId(entries_, id)));
    } catch (const std::exception&) { // its badge says so
    }
    if (load != load_.newest())
        co_return;
    statuses_.insert(id, status);
    touch();
}

QString WindowHardwareReadinessState::productionHardwareStatusOf(const QJsonObject& entry) const
{
    const QString id = hardwareSystemIdOfEntry(entry);
    if (!isPreviewableHardwareSystem(entry) || id.isEmpty())
        return isTrue(entry, u"is_enabled") ? u"configured_for_preview"_s : u"enabled_unconfigured"_s;
    return statuses_.value(id);
}
