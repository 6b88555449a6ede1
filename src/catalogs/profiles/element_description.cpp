#include "catalogs/profiles/element_description.h"

#include "catalogs/profiles/element_notes.h"
#include "construction/profiles/element_lists.h"

#include <QRegularExpression>

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString millimetres = u" мм"_s;
const QString perMetre = u" ₽/м"_s;

// As the price lists of the suppliers write it: no grouping, a point.
QString elementNumberText(std::optional<double> number, int decimals = 0)
{
    return number ? QString::number(*number, 'f', decimals) : u"—"_s;
}

QString thicknessText(double thicknessMm)
{
    const bool isWhole = std::abs(thicknessMm - std::round(thicknessMm)) < 0.001;
    return elementNumberText(thicknessMm, isWhole ? 0 : 1);
}

// Steel 113.0471 is 1.5 mm thick, 113.0471.2 is 2 mm.
std::optional<double> metalThicknessFromArticle(const QString& article)
{
    static const QRegularExpression steel(u"^113\\.\\d+(?:\\.(\\d+))?$"_s);
    const auto match = steel.match(article.trimmed());
    if (!match.hasMatch())
        return std::nullopt;
    return match.hasCaptured(1) ? match.captured(1).toDouble() : 1.5;
}

QString shortName(const ProfileCatalogElement& element)
{
    const QString article = element.article.trimmed();
    return article.isEmpty() ? element.name : article;
}

QString joined(const QList<ProfileCatalogElement>& elements)
{
    QStringList names;
    for (const ProfileCatalogElement& element : elements)
        names.append(shortName(element));
    return names.join(u", "_s);
}

QString joinedWithThickness(const QList<ProfileCatalogElement>& steels)
{
    QStringList names;
    for (const ProfileCatalogElement& steel : steels) {
        const auto thickness = reinforcementThickness(steel);
        names.append(shortName(steel) + (thickness ? u" — "_s + thicknessText(*thickness) + millimetres : QString()));
    }
    return names.join(u", "_s);
}

QList<ProfileCatalogElement> linkedTargets(
    const ProfileCatalogElement& element, const QList<ProfileElementLink>& links, ProfileElementLinkType type)
{
    QList<ProfileCatalogElement> targets;
    for (const ProfileElementLink& link : links)
        if (link.linkType == type && link.sourceElementId == element.id && link.targetElement)
            targets.append(*link.targetElement);
    sortElementsByCode(targets, WithoutArticle::byName);
    return targets;
}

// The profiles that a reinforcement or component goes with, a line for each role.
QString linkedProfiles(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links)
{
    using enum ProfileSystemElementRole;
    QList<ProfileCatalogElement> profiles;
    for (const ProfileElementLink& link : links)
        if (link.targetElementId == element.id && link.sourceElement
            && (element.role == reinforcement || link.linkType == ProfileElementLinkType::component))
            profiles.append(*link.sourceElement);
    sortElementsByCode(profiles, WithoutArticle::byName);
    QStringList lines;
    for (const ProfileSystemElementRole role : allElementRoles)
        if (const auto group = elementsWithRole(profiles, role); !group.isEmpty())
            lines.append(textsOf(role).pluralLabel + u": "_s + joined(group));
    return lines.join(u'\n');
}

QString roleChip(const ProfileCatalogElement& element)
{
    using enum ProfileSystemElementRole;
    const auto width = [&element](
                           const QString& label) { return label + elementNumberText(element.widthMm) + millimetres; };
    switch (element.role) {
    case frame:
        return u"Монтажная глубина: "_s + elementNumberText(element.mountingDepthMm) + millimetres;
    case glazingBead:
        return u"Стеклопакет: "_s + glassThicknessLabel(element) + millimetres;
    case reinforcement:
        if (const auto thickness = reinforcementThickness(element))
            return u"Толщина: "_s + thicknessText(*thickness) + millimetres;
        return element.widthMm ? width(u"Ширина: "_s) : QString();
    case component:
        return u"Комплектующее"_s;
    case stulp:
        return width(u"Ширина изнутри: "_s);
    default:
        return width(u"Ширина: "_s);
    }
}

QList<ElementChip> chipsOf(const ProfileCatalogElement& element, const ElementDescription& described)
{
    QList<ElementChip> chips;
    if (!element.article.trimmed().isEmpty())
        chips.append({u"Арт.: "_s + element.article});
    if (described.isUnavailable)
        chips.append({u"Временно недоступно"_s, true});
    if (const QString chip = roleChip(element); !chip.isEmpty())
        chips.append({chip});
    if (described.isDisabled && !described.isUnavailable)
        chips.append({u"Отключён"_s, true});
    if (!described.isDisabled && !described.isInProduction)
        chips.append({u"Не в производстве"_s, true});
    return chips;
}

QList<ElementFact> steelFacts(const ProfileCatalogElement& steel)
{
    QList<ElementFact> facts;
    if (const auto thickness = reinforcementThickness(steel))
        facts.append({u"Толщина металла"_s, thicknessText(*thickness) + millimetres});
    if (steel.widthMm)
        facts.append({u"Ширина"_s, elementNumberText(steel.widthMm) + millimetres});
    if (steel.pricePerMeter)
        facts.append({u"Цена"_s, elementNumberText(steel.pricePerMeter, 2) + perMetre});
    return facts;
}

QList<ElementFact> factsOf(const ProfileCatalogElement& element)
{
    using enum ProfileSystemElementRole;
    const auto size = [](const QString& label, std::optional<int> value) {
        return ElementFact{label, elementNumberText(value) + millimetres};
    };
    const auto price = [](const QString& label, std::optional<double> value) {
        return ElementFact{label, elementNumberText(value, 2) + perMetre};
    };
    switch (element.role) {
    case frame:
        return {size(u"Монтажная глубина"_s, element.mountingDepthMm),
            size(u"Ширина снаружи"_s, element.profileVisibleMm), size(u"Ширина изнутри"_s, element.glazingBeadMm)};
    case stulp:
        return {size(u"Ширина снаружи"_s, element.profileVisibleMm), size(u"Ширина изнутри"_s, element.widthMm),
            size(u"Зазор между створками"_s, element.overlapMm)};
    case glazingBead:
        return {{u"Толщина стеклопакета"_s, glassThicknessLabel(element) + millimetres},
            {u"Видимая часть в конструкторе"_s, u"20 мм"_s}};
    case reinforcement:
        return steelFacts(element);
    case component:
        return {};
    default:
        return {size(u"Видимая часть"_s, element.profileVisibleMm), size(u"Штапик"_s, element.glazingBeadMm),
            size(u"Нахлёст"_s, element.overlapMm), price(u"Цена, белый"_s, element.pricePerMeter),
            price(u"Цена, цвет"_s, element.pricePerMeterColored)};
    }
}

QList<ElementSection> stulpSections(
    const QList<ProfileCatalogElement>& steels, const QList<ProfileCatalogElement>& components)
{
    QList<ElementSection> sections;
    if (!steels.isEmpty())
        sections.append({{}, u"Связанное армирование: "_s + joined(steels) + u'.'});
    if (!components.isEmpty())
        sections.append({{}, u"Связанные комплектующие: "_s + joined(components) + u'.'});
    return sections;
}

QList<ElementSection> elementLinkSections(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links,
    const QList<ProfileCatalogElement>& steels, const QList<ProfileCatalogElement>& components)
{
    using enum ProfileSystemElementRole;
    QList<ElementSection> sections;
    if (element.role == reinforcement && element.appliesToRole) {
        const bool isComponent = *element.appliesToRole == component;
        sections.append(
            {{}, u"Применяется к: "_s + (isComponent ? u"Комплектующее"_s : textsOf(*element.appliesToRole).tabLabel)});
    }
    if (element.role == reinforcement || element.role == component)
        if (const QString profiles = linkedProfiles(element, links); !profiles.isEmpty())
            sections.append({u"Связанные профили"_s, profiles});
    if (!steels.isEmpty())
        sections.append({u"Связанное армирование"_s, joinedWithThickness(steels)});
    else if (element.role != reinforcement && hasNoReinforcementMarker(element))
        sections.append({u"Армирование не требуется"_s, {}});
    if (!components.isEmpty())
        sections.append({u"Связанные комплектующие"_s, joined(components)});
    if (const QString type = element.additionalType.trimmed(); element.role == additional && !type.isEmpty())
        sections.append({{}, u"Тип доп. профиля: "_s + element.additionalType});
    return sections;
}

QList<ElementSection> sectionsOf(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links)
{
    using enum ProfileSystemElementRole;
    QList<ProfileCatalogElement> steels, components;
    if (acceptsReinforcementLinks(element.role))
        steels = linkedTargets(element, links, ProfileElementLinkType::reinforcement);
    if (acceptsComponentLinks(element.role))
        components = linkedTargets(element, links, ProfileElementLinkType::component);
    switch (element.role) {
    case frame:
    case glazingBead:
        return {};
    case stulp:
        return stulpSections(steels, components);
    default:
        return elementLinkSections(element, links, steels, components);
    }
}

QString notesOf(const ProfileCatalogElement& element)
{
    using enum ProfileSystemElementRole;
    if (element.role == glazingBead || element.role == stulp)
        return element.notes.trimmed();
    QString notes = cleanedElementNotes(element.notes);
    const auto colon = notes.indexOf(u": "_s);
    if (element.role == reinforcement && colon >= 0)
        notes.replace(colon, 2, u":\n"_s);
    return notes;
}

} // namespace

const ElementRoleTexts& textsOf(ProfileSystemElementRole role)
{
    using enum ProfileSystemElementRole;
    static const QHash<ProfileSystemElementRole, ElementRoleTexts> texts{
        {frame, {u"Рама"_s, u"Рамы"_s, u"crop_square"_s}},
        {sash, {u"Створка"_s, u"Створки"_s, u"filter_none"_s}},
        {stulp, {u"Штульп"_s, u"Штульпы"_s, u"vertical_split"_s}},
        {mullion, {u"Импост"_s, u"Импосты"_s, u"view_column"_s}},
        {glazingBead, {u"Штапик"_s, u"Штапики"_s, u"straighten"_s}},
        {reinforcement, {u"Армирование"_s, u"Армирование"_s, u"shield"_s}},
        {component, {u"Комплектующие"_s, u"Комплектующие"_s, u"inventory_2"_s}},
        {additional, {u"Доп. профиль"_s, u"Доп. профили"_s, u"extension"_s}},
    };
    return *texts.constFind(role);
}

ElementDescription describeElement(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links)
{
    ElementDescription described{
        .title = element.role == ProfileSystemElementRole::reinforcement ? QString() : elementCardTitle(element),
        .facts = factsOf(element),
        .sections = sectionsOf(element, links),
        .notes = notesOf(element),
        .isDisabled = !element.isActive,
        .isInProduction = element.isEnabledForProduction,
        .isUnavailable = isTemporarilyUnavailable(element)};
    described.chips = chipsOf(element, described);
    return described;
}

QString elementCardTitle(const ProfileCatalogElement& element)
{
    const QString article = element.article.trimmed(), name = element.name.trimmed();
    if (element.role == ProfileSystemElementRole::reinforcement && !article.isEmpty())
        return article;
    return name.isEmpty() ? article : name;
}

std::optional<double> reinforcementThickness(const ProfileCatalogElement& element)
{
    if (element.role != ProfileSystemElementRole::reinforcement)
        return std::nullopt;
    return element.metalThicknessMm ? element.metalThicknessMm : metalThicknessFromArticle(element.article);
}

QString glassThicknessLabel(const ProfileCatalogElement& bead)
{
    return glassThicknessText(supportedFillingThicknesses(bead));
}
