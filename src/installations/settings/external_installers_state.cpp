#include "installations/settings/external_installers_state.h"

#include "catalog_data/saving_record.h"
#include "installations/records/planning_requests.h"
#include "installations/settings/external_installer_form.h"

using namespace Qt::StringLiterals;

Task<> ExternalInstallersState::loadExternalInstallers()
{
    touch();
    const int load = co_await load_.begin(api_);
    QList<QJsonObject> loaded;
    QString error;
    try {
        loaded = co_await fetchExternalInstallers(api_);
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        installers_ = loaded;
        hasLoaded_ = true;
    }
    touch();
}

std::function<Task<>(QJsonObject)> ExternalInstallersState::savingOf(const QString& id)
{
    const SaveRecord save = savingRecord(api_, id,
        {.create = [&api = api_](const QJsonObject& installer) { return createExternalInstaller(api, installer); },
            .update = [&api = api_](const QString& of,
                          const QJsonObject& installer) { return updateExternalInstaller(api, of, installer); },
            .read = [&api = api_] { return fetchExternalInstallers(api); },
            .formOf = externalInstallerToJson,
            .labels = {{u"display_name"_s, u"Имя или бригада"_s}, {u"phone"_s, u"Телефон"_s},
                {u"organization"_s, u"Организация"_s}, {u"notes"_s, u"Комментарий"_s}},
            .shown = installers_});
    return [this, save](const QJsonObject& installer) { return reloadAfter(save(installer)); };
}

Task<> ExternalInstallersState::reloadAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    co_await loadExternalInstallers(); // also after a failure: the server may have done it
    co_await write;
}
