#include "construction/profiles/element_lists.h"

#include <algorithm>
#include <tuple>

using namespace Qt::StringLiterals;

namespace {

struct ElementCode {
    QString code;
    QList<int> parts; // "1.10" is 1, 10
    QString name;
    bool isLast;

    ElementCode(const ProfileCatalogElement& element, WithoutArticle place)
        : code(element.article.trimmed()), name(element.name), isLast(false)
    {
        if (place == WithoutArticle::last)
            isLast = code.isEmpty();
        else if (element.article.isEmpty())
            code = name;
        for (const QString& part : code.split(u'.'))
            parts.append(part.toInt());
    }
    bool operator<(const ElementCode& other) const
    {
        return std::tie(isLast, parts, code, name) < std::tie(other.isLast, other.parts, other.code, other.name);
    }
};

} // namespace

void sortElementsByCode(QList<ProfileCatalogElement>& elements, WithoutArticle place)
{
    std::vector<std::pair<ElementCode, ProfileCatalogElement>> coded;
    for (const ProfileCatalogElement& element : elements)
        coded.emplace_back(ElementCode(element, place), element);
    std::ranges::sort(coded, std::less(), [](const auto& entry) -> const ElementCode& { return entry.first; });
    elements.clear();
    for (const auto& [code, element] : coded)
        elements.append(element);
}

QList<ProfileCatalogElement> elementsWithRole(
    const QList<ProfileCatalogElement>& elements, ProfileSystemElementRole role)
{
    QList<ProfileCatalogElement> found;
    std::ranges::copy_if(
        elements, std::back_inserter(found), [role](const ProfileCatalogElement& it) { return it.role == role; });
    return found;
}

QList<ProfileCatalogElement> usableSashElements(const QList<ProfileCatalogElement>& elements, bool isDoor)
{
    QList<ProfileCatalogElement> sashes = elementsWithRole(elements, ProfileSystemElementRole::sash);
    sashes.removeIf([isDoor](const ProfileCatalogElement& sash) { return isDoorSashElement(sash) != isDoor; });
    return sashes;
}

bool isOffered(const ProfileCatalogElement& element)
{
    return element.isActive && element.isEnabledForProduction;
}

bool isDoorSashElement(const ProfileCatalogElement& element)
{
    return isDoorSashElement(
        ProfileElementSnapshot{.role = nameOf(element.role), .name = element.name, .notes = element.notes});
}

QList<int> supportedFillingThicknesses(const ProfileCatalogElement& bead)
{
    const int only = bead.glassUnitThicknessMm.value_or(0);
    return bead.glassUnitThicknessesMm.isEmpty() && only > 0 ? QList{only} : bead.glassUnitThicknessesMm;
}

bool beadFitsThickness(const ProfileCatalogElement& bead, std::optional<int> thicknessMm)
{
    return thicknessMm && supportedFillingThicknesses(bead).contains(*thicknessMm);
}

ProfileElementSnapshot snapshotOf(const ProfileCatalogElement& element)
{
    return {
        .id = element.id,
        .role = nameOf(element.role),
        .name = element.name,
        .article = element.article,
        .widthMm = element.widthMm,
        .profileVisibleMm = element.profileVisibleMm,
        .glazingBeadMm = element.glazingBeadMm,
        .glassUnitThicknessMm = element.glassUnitThicknessMm,
        .glassUnitThicknessesMm = supportedFillingThicknesses(element),
        .overlapMm = element.overlapMm,
        .pricePerMeter = element.pricePerMeter,
        .pricePerMeterColored = element.pricePerMeterColored,
        .notes = element.notes,
    };
}

QString profileDrawingKey(const ProfileCatalogElement& element)
{
    const QString version = element.drawingVersion.trimmed();
    return element.id + u'|' + (version.isEmpty() ? element.drawingRef.trimmed() : version);
}
