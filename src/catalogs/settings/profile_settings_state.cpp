/*
 * Loads how a production works with a profile system, holds it together with the member's changes,
 * and saves it. A load asks for all parts together, and `takeOver` lays the result beneath the
 * changes; the strike plates load and fail by themselves. A save looks for problems, reads
 * everything again to find a colleague's changes, looks for problems once more and only then
 * writes. `touch` follows the steps that change what is shown.
 */
#include "catalogs/settings/profile_settings_state.h"

#include "api/api_reply.h"
#include "catalog_data/changed_record.h"
#include "catalog_data/production_elements.h"
#include "catalog_data/production_settings.h"
#include "catalog_data/profile_elements.h"
#include "catalog_data/profile_systems.h"
#include "catalogs/settings/settings_writes.h"
#include "core/strict_json.h"

using namespace Qt::StringLiterals;

namespace {

// The ids are taken by value because a coroutine outlives the call: references to the caller's
// strings could dangle after the first wait. The client is a reference and must live longer than
// the task.
Task<QList<ProductionElement>> readElements(ApiClient& api, QString productionId, QString systemId)
{
    co_return readProductionElements(co_await fetchProductionProfileElements(api, productionId, systemId));
}

// The links of all profiles, asked for together once the elements are known.
Task<QList<ProductionLink>> readLinks(ApiClient& api, QString productionId, Task<QList<ProductionElement>> elements)
{
    QList<Task<QList<QJsonObject>>> reads;
    for (const ProductionElement& element : co_await elements)
        if (element.role && (acceptsReinforcementLinks(*element.role) || acceptsComponentLinks(*element.role)))
            reads.append(fetchProductionElementLinks(api, productionId, element.id));
    co_await allEnded(reads);
    QList<ProductionLink> links;
    // Joined in the order of the elements, whichever reply came first.
    for (const auto& read : std::as_const(reads))
        links += readProductionLinks(co_await read);
    co_return links;
}

// What the constructor offers of the system. It serves the counts only, so nothing fails with it.
Task<QStringList> readOfferedIds(ApiClient& api, QString productionId, QString systemId)
{
    QStringList ids;
    try {
        for (const auto& element : co_await fetchProfileSystemElements(api, systemId, true, productionId))
            ids.append(element.id);
    } catch (const std::exception&) { // then all count that are switched on
    }
    co_return ids;
}

void markLeftOut(QList<ProductionElement>& elements, const QStringList& offeredIds)
{
    // An empty list of offers means unknown, not that nothing is offered. With a and b switched
    // on, the offer [a] marks b; an empty offer marks neither.
    for (ProductionElement& element : elements) // components are never among those
        element.isLeftOut = element.isEnabled && element.role != ProfileSystemElementRole::component
            && !offeredIds.isEmpty() && !offeredIds.contains(element.id);
}

// As the production has it now; what was known when the catalog has lost the system meanwhile.
Task<QJsonObject> readEntry(ApiClient& api, QString productionId, QJsonObject known)
{
    const auto entries = co_await fetchProductionProfileSystems(api, productionId);
    const auto entry = std::ranges::find(entries, profileSystemIdOf(known), profileSystemIdOf);
    co_return entry == entries.end() ? known : *entry;
}

Task<ProfileSettings> readSettings(ApiClient& api, QString productionId, QJsonObject entry)
{
    const QString systemId = profileSystemIdOf(entry);
    // All the calls come before the first wait, so that the requests run side by side. The links
    // are the exception: they need the elements and wait for that same task instead of reading
    // them twice.
    const auto entryNow = readEntry(api, productionId, entry);
    const auto elements = readElements(api, productionId, systemId);
    const auto links = readLinks(api, productionId, elements);
    const auto overrides = fetchProfileOverrides(api, systemId);
    const auto production = fetchProductionSettings(api);
    const auto offered = readOfferedIds(api, productionId, systemId);
    co_await allEnded(entryNow, elements, links, overrides, production, offered);
    // The changes and the strike plates stay empty in here; `takeOver` sees that no plates have
    // come and keeps its own. If any part fails, the exception leaves before anything half filled
    // is returned.
    ProfileSettings settings;
    settings.entry = co_await entryNow;
    settings.elements = co_await elements;
    markLeftOut(settings.elements, co_await offered);
    settings.links = co_await links;
    settings.overrides = co_await overrides;
    settings.production = co_await production;
    for (const auto& section : {u"nonstandard"_s, u"profiles"_s}) // a save would write defaults over what is unreadable
        strictObjects(strictList(settings.production[section]));
    co_return settings;
}

} // namespace

ProfileSettingsState::ProfileSettingsState(
    ApiClient& api, Notices& notices, QString productionId, QJsonObject entry, QObject* parent)
    : State(parent), api_(api), notices_(notices), productionId_(std::move(productionId))
{
    // Until the first load only the entry is known, which is enough for the system's id and name.
    settings_.entry = std::move(entry);
}

QString ProfileSettingsState::profileSystemId() const
{
    return profileSystemIdOf(settings_.entry);
}

QString ProfileSettingsState::profileSystemName() const
{
    return profileSystemDisplayName(objectOf(settings_.entry, u"profile_system"));
}

void ProfileSettingsState::change(const ProfileSettings& edited)
{
    // The rest of the edited copy is dropped, so an edit made from an older copy can't put back
    // lists that have been read anew since.
    settings_.changes = edited.changes;
    touch();
}

Task<> ProfileSettingsState::loadProfileSystemProductionSettings()
{
    if (profileSystemId().isEmpty()) {
        // Both errors are set, because the strike plates show their own and won't be asked for
        // without an id.
        errorText_ = settings_.strikePlates.error = u"Не найден идентификатор профильной системы"_s;
        co_return touch();
    }
    touch();
    const int load = co_await load_.begin(api_);
    // Not waited for, so slow or failing plates hold nothing up here. Once they have come, a
    // reload leaves them alone.
    if (!settings_.strikePlates.hasCome)
        retryProfileStrikePlates();
    ProfileSettings stored;
    QString error;
    try {
        stored = co_await readSettings(api_, productionId_, settings_.entry);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить элементы профиля"_s);
    }
    // A load that `end` turns down leaves neither its data nor its error behind.
    if (!load_.end(load, error))
        co_return;
    touch();
    // After a first success a failed reload is only a notice: `errorText_` stays as it was, and so
    // does what is on the screen. A failure before that goes into `errorText_`.
    if (!error.isEmpty() && hasLoaded_)
        co_return notices_.tell(error, TopToastType::error);
    errorText_ = error;
    if (!error.isEmpty())
        co_return;
    hasLoaded_ = true;
    takeOver(stored);
}

// What the member has changed stays above it.
void ProfileSettingsState::takeOver(const ProfileSettings& stored)
{
    // Copied before anything is overwritten, since the comparison below needs both readings.
    const ProfileSettings before = settings_;
    if (stored.strikePlates.hasCome)
        settings_.strikePlates = stored.strikePlates;
    settings_.entry = stored.entry;
    settings_.production = stored.production;
    settings_.overrides = stored.overrides;
    settings_.elements = stored.elements;
    settings_.links = stored.links;
    // Has to come before the comparison. If the member chose A and a colleague B for one slot,
    // this switches B off, and only then does B differ from the server and get reported.
    settings_ = withDefaultsAgain(settings_);
    // Clashes found by a plain reload gather here until the next save tells of them.
    colleagues_ += changedByColleague(before, settings_);
    touch();
}

Task<> ProfileSettingsState::retryProfileStrikePlates()
{
    const QString systemId = profileSystemId();
    // The flag is set before the first wait, so a second call meanwhile ends here instead of
    // asking twice.
    if (systemId.isEmpty() || settings_.strikePlates.isLoading)
        co_return;
    settings_.strikePlates.isLoading = true;
    settings_.strikePlates.error.clear();
    touch();
    ProfileStrikePlateSettings read;
    QString error;
    try {
        read = readProfileStrikePlateSettings(co_await fetchProfileStrikePlates(api_, productionId_, systemId));
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить ответные планки"_s);
    }
    settings_.strikePlates.isLoading = false;
    settings_.strikePlates.error = error;
    // On failure the former plates stay, with the error beside them.
    if (error.isEmpty()) {
        settings_.strikePlates.value = read;
        settings_.strikePlates.hasCome = true;
    }
    touch();
}

bool ProfileSettingsState::maySave() const
{
    // `hasLoaded_` keeps a save from running before there is a server state to compare with.
    return mayLeave() && hasLoaded_ && !isLoading() && !settings_.strikePlates.isLoading;
}

void ProfileSettingsState::setPriceListBusy(bool isBusy)
{
    isPriceListBusy_ = isBusy;
    touch();
}

// Where a colleague has changed the same meanwhile, the member learns of it first; the next save writes over it.
Task<> ProfileSettingsState::followColleagues()
{
    const auto settings = readSettings(api_, productionId_, settings_.entry);
    const auto plates = fetchProfileStrikePlates(api_, productionId_, profileSystemId());
    co_await allEnded(settings, plates);
    ProfileSettings stored = co_await settings;
    // The whole record is copied for its `hasCome`, by which `takeOver` decides whether to take
    // the plates; only then is the fresh value put in.
    stored.strikePlates = settings_.strikePlates;
    stored.strikePlates.value = readProfileStrikePlateSettings(co_await plates);
    takeOver(stored);
    // The list is emptied as it is taken, and `takeOver` has made the colleague's values the new
    // basis, so the next save doesn't stop at the same clash. The exception ends up in the save's
    // `catch`, before anything is written.
    if (const QStringList theirs = std::exchange(colleagues_, {}); !theirs.isEmpty())
        throw std::runtime_error(textOfConflict(theirs).toStdString());
}

Task<> ProfileSettingsState::saveProfileSystemProductionSettings()
{
    if (!maySave())
        co_return;
    // Checked first without any request, so that a plain mistake is shown at once.
    problem_ = problemOf(settings_);
    if (problem_)
        co_return show(*problem_);
    const BusyGuard saving = marked(isSaving_);
    const auto underWay = api_.announceWrite(); // from the reading on
    QString warning;
    try {
        co_await followColleagues();
        // Checked again because the reading may have brought other elements, links or values, and
        // with them a new problem.
        problem_ = problemOf(settings_);
        if (problem_)
            co_return show(*problem_);
        // Both marks precede the write, as a failure skips all that follows it. Suppose a save of
        // 6 breaks off and the member then types 7: the next reading may find the 6, and `sent`
        // shows that it is his own.
        settings_.mayBeStored = hasWritten_ = true;
        noteSent(settings_);
        // Narrower than `saving`: it covers the write alone, not the reading before it.
        const BusyGuard writing = marked(isWriting_);
        warning = co_await writeProfileSettings(api_, productionId_, profileSystemId(), writesOf(settings_));
    } catch (const std::exception& failure) {
        co_return notices_.tell(
            wordsOfFailure(failure, u"Не удалось сохранить профильную систему"_s), TopToastType::error);
    }
    hasSaved_ = true;
    notices_.tell(u"Настройки профильной системы сохранены"_s, TopToastType::success);
    emit saved(warning);
}

void ProfileSettingsState::selectProfileSection(ProfileProductionSection section)
{
    section_ = section;
    touch();
}

void ProfileSettingsState::selectView(ProfileProductionSection section, ProfileProductionCategoryView view)
{
    // Kept for each section, so going to another one and back finds the same view.
    views_.insert(section, view);
    touch();
}

void ProfileSettingsState::show(const SettingsProblem& problem)
{
    // The section and its view are switched before the signal goes out, so its receivers find the
    // right place already selected.
    section_ = problem.section;
    views_.insert(problem.section, problem.view);
    touch();
    notices_.tell(problem.message, TopToastType::error);
    emit problemFound(problem);
}

void ProfileSettingsState::settle()
{
    // Compared with a fresh check, so an edit elsewhere leaves the problem standing. When another
    // one takes its place it is cleared, not replaced: the next save brings that up.
    if (problem_ && problemOf(settings_) != problem_)
        problem_.reset();
}
