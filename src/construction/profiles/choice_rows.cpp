#include "construction/profiles/choice_rows.h"

#include "construction/filling/filling_rules.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"
#include "construction/profiles/profile_places.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;
using Role = ProfileSystemElementRole;

namespace {

class ChoiceRows {
public:
    ChoiceRows(const Construction& construction, const ProductionData& production)
        : construction_(construction), production_(production)
    {
        if (const auto& snapshot = construction.profileSnapshot)
            profiles_ = *snapshot;
    }

    void addProfile(Role role, const QString& title)
    {
        const auto& chosen = chosenOf(role);
        const bool isStulpUnknown = role == Role::stulp && !production_.elementsOf(profiles_.id);
        if (const auto element = catalogElement(role, chosen, articleOf(role)))
            rows_.append(elementRow(role, title, *element));
        else if (isStulpUnknown && (production_.elements.isLoading() || production_.elements.hasFailed()))
            rows_.append(missingStulp());
        else if (auto row = savedRow(role, title, chosen))
            rows_.append(*row);
        else if (role == Role::stulp)
            rows_.append(missingStulp());
    }

    void addConnectors(const PositionDraft& draft)
    {
        QSet<QString> keys{QString()};
        for (const AssemblyConnection& connector : draft.connections) {
            const QString name = connector.connectorName.trimmed();
            const QString id = connector.profileSystemElementId.trimmed();
            const QString key = id.isEmpty() ? name : id;
            if (keys.contains(key))
                continue;
            keys.insert(key);
            const ProfileCatalogElement* element = production_.element(id);
            if (element && element->role == Role::additional) {
                rows_.append(elementRow(Role::additional, u"Соединитель"_s, *element));
                rows_.last().isTappable = false;
            } else {
                rows_.append({.role = Role::additional,
                    .title = u"Соединитель"_s,
                    .key = key,
                    .value = name.isEmpty() ? u"Соединитель выбран"_s : name,
                    .hint = u"Используется между рамами сборной позиции"_s,
                    .icon = u"link"_s});
            }
        }
    }

    void addBeads()
    {
        if (!isGlassApplicable(construction_)) {
            rows_.append({.role = Role::glazingBead,
                .title = u"Штапик"_s,
                .key = u"none"_s,
                .value = u"Без штапика"_s,
                .hint = u"Штапик отключён. Нажмите, чтобы выбрать его снова."_s,
                .icon = u"remove"_s,
                .isTappable = true});
            return;
        }
        const QMap<int, ProfileElementSnapshot>& saved = profiles_.glazingBeadElementsByThickness;
        const auto offered = resolveGlazingBeadsByThickness(construction_, elements(), saved);
        QSet<QString> ids; // one bead may hold several fillings
        for (const int thicknessMm : usedFillingThicknesses(construction_)) {
            const ProfileElementSnapshot bead = saved.value(thicknessMm);
            const auto found = offered.constFind(thicknessMm);
            const bool isOffered = found != offered.constEnd();
            const bool isSavedOne = !bead.id.isEmpty() && (!isOffered || found->id != bead.id);
            const QString id = isSavedOne ? bead.id : isOffered ? found->id : QString();
            if (id.isEmpty() || ids.contains(id))
                continue;
            ids.insert(id);
            const QString title = u"Штапик %1 мм"_s.arg(thicknessMm);
            if (isSavedOne)
                rows_.append({.role = Role::glazingBead,
                    .title = title,
                    .key = id,
                    .value = bead.article.trimmed().isEmpty() ? bead.name : bead.article.trimmed(),
                    .hint = u"Сохранённый штапик сейчас отключён для новых позиций. В этой позиции выбор сохранён."_s,
                    .icon = u"history"_s,
                    .isOffered = false,
                    .isTappable = isOffered});
            else
                rows_.append(elementRow(Role::glazingBead, title, *found));
            rows_.last().fillingThicknessMm = thicknessMm;
        }
    }

    QList<ProfileChoiceRow> take() { return std::move(rows_); }

private:
    const QList<ProfileCatalogElement>& elements() const
    {
        static const QList<ProfileCatalogElement> none;
        const auto* offered = production_.elementsOf(profiles_.id);
        return offered ? *offered : none;
    }

    static const ProfilePlace& placeOf(Role role)
    {
        return *std::ranges::find(profilePlaces, role, &ProfilePlace::role);
    }
    const std::optional<ProfileElementSnapshot>& chosenOf(Role role) const { return profiles_.*placeOf(role).element; }
    QString articleOf(Role role) const
    {
        const auto& chosen = chosenOf(role);
        const QString article = chosen ? chosen->article.trimmed() : QString();
        return article.isEmpty() ? (profiles_.*placeOf(role).article).trimmed() : article;
    }

    // Older positions name only the article.
    std::optional<ProfileCatalogElement> catalogElement(
        Role role, const std::optional<ProfileElementSnapshot>& chosen, const QString& article) const
    {
        QList<ProfileCatalogElement> found = elementsWithRole(elements(), role);
        const bool hasId = chosen && !chosen->id.isEmpty();
        found.removeIf([&](const ProfileCatalogElement& element) {
            return hasId ? element.id != chosen->id : article.isEmpty() || element.article.trimmed() != article;
        });
        return found.size() == 1 ? std::optional(found.first()) : std::nullopt;
    }

    ProfileChoiceRow elementRow(Role role, const QString& title, const ProfileCatalogElement& element) const
    {
        return {.role = role,
            .title = title,
            .element = element,
            .key = element.id,
            .icon = u"image_not_supported"_s,
            .isOffered = ::isOffered(element),
            .isTappable = true,
            .drawingUrl = profileDrawingUrl(element, production_),
            .isDrawingLoading = isProfileDrawingLoading(element, production_),
            .isDrawingFailed = isProfileDrawingFailed(element, production_)};
    }

    std::optional<ProfileChoiceRow> savedRow(
        Role role, const QString& title, const std::optional<ProfileElementSnapshot>& chosen) const
    {
        const QString article = articleOf(role);
        const QString id = chosen ? chosen->id.trimmed() : QString();
        if (id.isEmpty() && article.isEmpty())
            return std::nullopt;
        ProfileChoiceRow row{.role = role,
            .title = title,
            .key = id.isEmpty() ? article : id,
            .value = !article.isEmpty()   ? article
                : !chosen->name.isEmpty() ? chosen->name
                                          : title,
            .icon = u"history"_s};
        if (!production_.elementsOf(profiles_.id)) // nobody knows yet whether it is offered
            return row;
        row.isOffered = false;
        row.isTappable = !profileElementChoicesForRole(construction_, production_, role).isEmpty();
        row.hint = row.isTappable
            ? u"Сохранённый профиль не входит в доступные варианты. Нажмите, чтобы выбрать замену."_s
            : u"Сохранённый профиль не входит в доступные варианты для этого производства."_s;
        return row;
    }

    ProfileChoiceRow missingStulp() const
    {
        const auto row = [](const QString& value, const QString& hint, const QString& icon = u"info"_s) {
            return ProfileChoiceRow{.role = Role::stulp,
                .title = u"Штульп"_s,
                .key = u"stulp"_s,
                .value = value,
                .hint = hint,
                .icon = icon};
        };
        if (production_.elements.isLoading())
            return row(u"Загружаем..."_s, u"Подбираем разрешённый штульп для выбранной серии."_s, u"sync"_s);
        if (production_.elements.hasFailed())
            return row(u"Недоступно"_s, u"Элементы серии не загрузились, поэтому штульп пока не определён."_s);
        if (!elementsWithRole(elements(), Role::stulp).isEmpty())
            return row(u"Выберите профиль"_s,
                u"Для выбранной серии доступно несколько штульпов. Выберите нужный профиль в параметрах."_s);
        return row(u"Не найден"_s, u"Для выбранной серии не найден разрешённый штульп."_s);
    }

    const Construction& construction_;
    const ProductionData& production_;
    ProfileSnapshot profiles_;
    QList<ProfileChoiceRow> rows_;
};

const Loaded<QString>* drawingOf(const ProfileCatalogElement& element, const ProductionData& production)
{
    const auto found = production.drawings.constFind(profileDrawingKey(element));
    return found == production.drawings.constEnd() ? nullptr : &*found;
}

} // namespace

QList<ProfileChoiceRow> buildProfileChoiceRows(const PositionDraft& draft, const ProductionData& production)
{
    const Construction& construction = draft.construction();
    const bool hasSash = hasOpeningLeaf(construction);
    const bool hasMullion = leafHasInnerDivision(construction.rootSection);
    ChoiceRows rows(construction, production);
    rows.addProfile(Role::frame, u"Рама"_s);
    if (draft.isAssembly)
        rows.addConnectors(draft);
    if (containsShtulpLeaf(construction.rootSection)) {
        rows.addProfile(Role::sash, u"Створка"_s);
        rows.addProfile(Role::stulp, u"Штульп"_s);
        if (hasMullion)
            rows.addProfile(Role::mullion, u"Импост"_s);
    } else {
        if (hasMullion)
            rows.addProfile(Role::mullion, u"Импост"_s);
        if (hasSash)
            rows.addProfile(Role::sash, u"Створка"_s);
    }
    rows.addBeads();
    return rows.take();
}

QList<ProfileCatalogElement> profileElementChoicesForRole(const Construction& construction,
    const ProductionData& production, ProfileSystemElementRole role, int fillingThicknessMm)
{
    const auto* offered = production.elementsOf(profileSystemIdOf(construction));
    if (!offered)
        return {};
    const QList<ProfileCatalogElement>& elements = *offered;
    switch (role) {
    case Role::sash:
        return usableSashElements(elements, containsOfficeDoorLeaf(construction.rootSection));
    case Role::frame:
    case Role::stulp:
    case Role::mullion:
        return elementsWithRole(elements, role);
    case Role::glazingBead:
        break;
    default:
        return {};
    }
    const QList<ProfileCatalogElement> beads = elementsWithRole(elements, role);
    const std::set<int> thicknesses =
        fillingThicknessMm > 0 ? std::set{fillingThicknessMm} : usedFillingThicknesses(construction);
    QList<ProfileCatalogElement> fitting = beads;
    fitting.removeIf([&thicknesses](const ProfileCatalogElement& bead) {
        return std::ranges::none_of(thicknesses, [&bead](int mm) { return beadFitsThickness(bead, mm); });
    });
    return fitting.isEmpty() && fillingThicknessMm == 0 ? beads : fitting;
}

QString profileDrawingUrl(const ProfileCatalogElement& element, const ProductionData& production)
{
    const QString own = element.drawingDataUrl.trimmed();
    const Loaded<QString>* loaded = drawingOf(element, production);
    return own.isEmpty() && loaded ? loaded->shown() : own;
}

bool isProfileDrawingLoading(const ProfileCatalogElement& element, const ProductionData& production)
{
    const Loaded<QString>* loaded = drawingOf(element, production);
    return loaded && loaded->isLoading();
}

bool isProfileDrawingFailed(const ProfileCatalogElement& element, const ProductionData& production)
{
    const Loaded<QString>* loaded = drawingOf(element, production);
    return loaded && loaded->hasFailed();
}
