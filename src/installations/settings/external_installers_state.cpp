#include "installations/settings/external_installers_state.h"

#include "catalog_data/changed_record.h"
#include "catalog_data/created_record.h"
#include "installations/records/planning_requests.h"
#include "installations/settings/external_installer_form.h"

using namespace Qt::StringLiterals;

Task<> ExternalInstallersState::loadExternalInstallers()
{
    const int load = load_.begin();
    touch();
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
    // These may outlive the panel.
    const auto read = [&api = api_] { return fetchExternalInstallers(api); };
    const auto update = [&api = api_](const QString& installerId, const QJsonObject& installer) {
        return updateExternalInstaller(api, installerId, installer);
    };
    if (id.isEmpty()) {
        const auto creation = std::make_shared<RecordCreation>(RecordCreation{
            .create = [&api = api_](const QJsonObject& installer) { return createExternalInstaller(api, installer); },
            .update = update,
            .read = read,
            .before = installers_});
        return [this, creation](const QJsonObject& installer) { return reloadAfter(createOnce(creation, installer)); };
    }
    const auto opened =
        std::ranges::find(installers_, id, [](const QJsonObject& installer) { return textOf(installer, u"id"); });
    const auto change = std::make_shared<RecordChange>(
        RecordChange{.update = [id, update](const QJsonObject& installer) { return update(id, installer); },
            .read = read,
            .formOf = externalInstallerToJson,
            .labels = {{u"display_name"_s, u"имя"_s}, {u"phone"_s, u"телефон"_s}, {u"organization"_s, u"организацию"_s},
                {u"notes"_s, u"комментарий"_s}},
            .opened = opened == installers_.end() ? QJsonObject() : *opened});
    return [this, change](const QJsonObject& installer) { return reloadAfter(changeKnowingly(change, installer)); };
}

Task<> ExternalInstallersState::reloadAfter(Task<QJsonObject> write)
{
    co_await allEnded(write);
    co_await loadExternalInstallers(); // also after a failure: the server may have done it
    co_await write;
}
