#include "catalogs/profiles/system_elements_state.h"

#include "api/lost_answer.h"
#include "catalog_data/profile_elements.h"
#include "catalogs/profiles/element_notes.h"
#include "catalogs/profiles/element_schema.h"
#include "construction/profiles/element_lists.h"

using namespace Qt::StringLiterals;

static const QString isActiveKey = u"is_active"_s;
static const QString isInProductionKey = u"is_enabled_for_production"_s;

// Whether the element is what a write wanted to make of it.
static bool hasTaken(const ProfileCatalogElement& element, const QJsonObject& changes)
{
    const QJsonObject now{{isActiveKey, element.isActive}, {isInProductionKey, element.isEnabledForProduction}};
    return std::ranges::all_of(
        now.keys(), [&](const QString& key) { return !changes.contains(key) || changes[key] == now[key]; });
}

SystemElementsState::SystemElementsState(
    ApiClient& api, Dialogs& dialogs, Notices& notices, QString systemId, QObject* parent)
    : State(parent), api_(api), dialogs_(dialogs), notices_(notices), systemId_(std::move(systemId))
{
}

QList<ProfileCatalogElement> SystemElementsState::elementsOf(ProfileSystemElementRole role) const
{
    QList<ProfileCatalogElement> elements = elementsWithRole(elements_, role);
    sortElementsByCode(elements, WithoutArticle::byName);
    return elements;
}

const ProfileCatalogElement* SystemElementsState::elementWithId(const QString& id) const
{
    const auto found = std::ranges::find(elements_, id, &ProfileCatalogElement::id);
    return found == elements_.end() ? nullptr : &*found;
}

void SystemElementsState::initSystemElementsScreen()
{
    showLastElements();
    awaitElementSchema();
    reloadSystemElements();
}

void SystemElementsState::showLastElements()
{
    elements_ = lastCatalogProfileElements(api_, systemId_);
    for (const ProfileCatalogElement& element : std::as_const(elements_))
        if (isProfileRoleElement(element))
            links_ += lastProfileElementLinks(api_, element.id);
}

Task<> SystemElementsState::awaitElementSchema()
{
    co_await loadCatalogElementSchema();
    touch();
}

Task<> SystemElementsState::reloadSystemElements()
{
    touch();
    const int load = co_await load_.begin(api_);
    QList<ProfileCatalogElement> loaded;
    QString error;
    try {
        loaded = co_await fetchCatalogProfileElements(api_, systemId_, true);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить элементы системы"_s);
    }
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty())
        elements_ = loaded;
    touch();
    if (!error.isEmpty())
        co_return;
    if (mayLackProfileElements(api_, systemId_))
        notices_.tell(u"Показаны первые элементы: %1. Остальных сервер не передал."_s.arg(elements_.size()),
            TopToastType::warning);
    loadSystemElementLinks(load);
}

// One that fails leaves what was known of its element, and all the others come.
Task<> SystemElementsState::loadSystemElementLinks(int load)
{
    QStringList ids;
    QList<Task<QList<ProfileElementLink>>> reads;
    for (const ProfileCatalogElement& element : std::as_const(elements_)) {
        if (!isProfileRoleElement(element))
            continue;
        ids.append(element.id);
        reads.append(fetchProfileElementLinks(api_, element.id, true));
    }
    co_await allEnded(reads);
    QList<ProfileElementLink> links;
    QString problem;
    for (qsizetype i = 0; i < reads.size(); ++i) {
        try {
            links += co_await reads[i];
        } catch (const std::exception& failure) {
            problem = wordsOfFailure(failure, u"Не удалось загрузить, что подходит к некоторым профилям"_s);
            for (const ProfileElementLink& known : std::as_const(links_))
                if (known.sourceElementId == ids[i])
                    links.append(known);
        }
    }
    if (load != load_.newest())
        co_return;
    links_ = links;
    touch();
    if (!problem.isEmpty())
        notices_.tell(problem, TopToastType::error);
}

Task<> SystemElementsState::toggleElementActive(QString id)
{
    const ProfileCatalogElement* element = elementWithId(id);
    if (!element || isPending(id))
        co_return;
    const bool isWanted = !element->isActive;
    if (!isWanted) {
        const bool isSure = co_await dialogs_.confirm({.title = u"Отключить элемент?"_s,
            .text = u"Элемент «%1» останется в системе, но станет неактивным."_s.arg(element->name),
            .confirmText = u"Отключить"_s,
            .isDestructive = true});
        if (!isSure || isPending(id))
            co_return;
    }
    const BusyGuard writing = marked(activeTogglePending_, id);
    QJsonObject changes{{isActiveKey, isWanted}};
    if (!isWanted)
        changes.insert(isInProductionKey, false);
    co_await changeElement(
        id, changes, isWanted ? u"Не удалось включить элемент"_s : u"Не удалось отключить элемент"_s);
}

Task<> SystemElementsState::setElementProductionParticipation(QString id, bool isWanted)
{
    const ProfileCatalogElement* element = elementWithId(id);
    if (!element || isPending(id))
        co_return;
    const BusyGuard writing = marked(productionTogglePending_, id);
    QJsonObject changes{{isInProductionKey, isWanted}};
    if (isWanted && isTemporarilyUnavailable(*element)) {
        co_await reloadSystemElements(); // a colleague may have noted something else
        element = elementWithId(id);
        if (element && isTemporarilyUnavailable(*element))
            changes.insert("notes"_L1, rewriteNotesWithoutUnavailableMarker(*element));
    }
    co_await changeElement(id, changes, u"Не удалось изменить участие в производстве"_s);
}

Task<> SystemElementsState::write(QString id, QJsonObject changes)
{
    const ProfileCatalogElement written = co_await updateMasterProfileElement(api_, id, changes);
    std::ranges::replace_if(
        elements_, [&id](const ProfileCatalogElement& it) { return it.id == id; }, written);
    if (load_.isRunning()) // it may not know of it yet
        reloadSystemElements();
}

Task<> SystemElementsState::changeElement(QString id, QJsonObject changes, QString whatFailed)
{
    const auto isSeen = [this, id, changes] {
        const ProfileCatalogElement* element = elementWithId(id);
        return element && hasTaken(*element, changes);
    };
    const QString problem = co_await whyNotDone(*this, write(id, changes),
        {.whatFailed = whatFailed,
            .readAgain = [this] { return finishReading(*this, reloadSystemElements(), load_); },
            .isSeen = isSeen});
    if (!problem.isEmpty())
        notices_.tell(problem, TopToastType::error);
}
