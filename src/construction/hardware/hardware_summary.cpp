#include "construction/hardware/hardware_summary.h"

#include "construction/hardware/door_component_kinds.h"
#include "construction/hardware/hardware_rules.h"
#include "construction/hardware/patio.h"
#include "construction/opening_words.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

struct Word {
    QLatin1StringView code;
    QStringView text;
};

template <std::size_t count> QString wordOf(const Word (&words)[count], const QString& code)
{
    for (const Word& word : words)
        if (word.code == code)
            return word.text.toString();
    return {};
}

constexpr Word macoOptions[] = {
    {"opening_restrictor"_L1, u"ограничитель открывания"},
    {"opening_blocker"_L1, u"блокиратор открывания"},
    {"lockable_opening_blocker"_L1, u"блокиратор открывания с ключом"},
    {"concealed_opening_blocker"_L1, u"скрытый блокиратор открывания"},
    {"turn_hinge_security"_L1, u"защита петли"},
    {"multi_vent"_L1, u"Multi-Vent"},
    {"ventilator"_L1, u"проветриватель"},
    {"turn_ventilator"_L1, u"проветриватель поворотный"},
};

QString labelOf(const DoorHardwareComponent& component)
{
    const QString kind = doorComponentFamilyLabel(component.componentKind);
    const QString group = doorComponentTypeLabel(component.componentGroup);
    return !kind.isEmpty() ? kind : !group.isEmpty() ? group : component.name;
}

SummaryBlock doorHardwareSummary(const QList<DoorHardwareComponent>& components)
{
    SummaryBlock block{u"Дверная фурнитура"_s, {}};
    if (components.isEmpty()) {
        block.lines.append(u"не выбрана"_s);
        return block;
    }
    QStringList labels;
    QStringList makers;
    QStringList suppliers;
    for (const DoorHardwareComponent& component : components) {
        labels.append(labelOf(component));
        makers.append(component.manufacturer);
        suppliers.append(component.supplierName);
    }
    makers = dedupeSummaryLines(makers);
    if (makers.size() == 1)
        block.title += u' ' + makers.takeFirst();
    for (const QStringList& words : {dedupeSummaryLines(labels), makers, dedupeSummaryLines(suppliers)})
        if (!words.isEmpty())
            block.lines.append(words.join(u", "_s));
    return block;
}

void addOpenings(const SectionNode& node, const QString& slidingPane, QStringList& words)
{
    if (node.paneId == slidingPane) {
        words.append(u"раздвижное (Patio)"_s);
    } else if (isOpeningLeaf(node)) {
        words.append(wordsOf(node.openingType).window.toString());
    }
    for (const SectionNode& child : node.children)
        addOpenings(child, slidingPane, words);
}

QString driveLine(const HardwareSelection& selection)
{
    const bool isVariable = selection.handleMode == HardwareHandleMode::kyo;
    if (selection.systemCode == "futuruss-v1"_L1)
        return isVariable ? u"привод: центральная/средне-переменная ручка"_s : QString();
    return isVariable ? u"привод: вариационная высота ручки"_s : u"привод: фиксированная высота ручки"_s;
}

QStringList macoLines(const HardwareSelection& selection)
{
    const QStringList options = macoOptionsOf(selection);
    QStringList lines;
    if (options.contains("multi_power_microvent"_L1))
        lines.append(u"MULTI POWER + микропроветривание"_s);
    else if (options.contains("multi_power"_L1))
        lines.append(u"MULTI POWER"_s);
    for (const Word& option : macoOptions)
        if (options.contains(option.code))
            lines.append(option.text.toString());
    return lines;
}

QStringList optionLines(const HardwareSelection& selection, bool hasShtulp)
{
    QStringList lines{selection.antiBurglary ? u"система: антивзлом"_s : u"система: стандарт"_s};
    if (selection.microvent)
        lines.append(u"микровентиляция"_s);
    if (selection.tiltFirst)
        lines.append(u"Tilt First"_s);
    if (selection.mishandlingDevice)
        lines.append(u"блокиратор ошибочного действия"_s);
    if (selection.adjustableTiltHinge)
        lines.append(u"регулируемые петли"_s);
    lines += macoLines(selection);
    lines.append(driveLine(selection));
    if (hasShtulp && selection.shtulpPassiveStrategy == HardwareShtulpPassiveStrategy::twoEspagnolette)
        lines.append(u"пассивная створка: 2 шпингалета"_s);
    return dedupeSummaryLines(lines);
}

// "vendor-line-v2" becomes "Vendor Line V2".
QString fallbackHardwareName(const QString& code)
{
    constexpr Word names[] = {
        {"accado-v1"_L1, u"ACCADO"},
        {"maco-multi-matic-v1"_L1, u"MACO MULTI-MATIC"},
        {"futuruss-v1"_L1, u"Futuruss"},
        {"roto-nx-pvc-v1"_L1, u"Roto NX"},
    };
    if (const QString name = wordOf(names, code); !name.isEmpty())
        return name;
    QStringList parts = QString(code).replace(u'-', u' ').simplified().split(u' ', Qt::SkipEmptyParts);
    for (QString& part : parts)
        if (part.size() >= 4 || part != part.toUpper())
            part = part.first(1).toUpper() + part.sliced(1).toLower();
    return parts.join(u' ');
}

} // namespace

QString doorComponentFamilyLabel(const QString& kind)
{
    const DoorComponentKind* known = doorComponentKind(kind);
    return known ? known->summaryLabel : QString();
}

QString doorComponentTypeLabel(const QString& group)
{
    const DoorComponentGroup* known = doorComponentGroup(group);
    return known ? known->summaryLabel : QString();
}

std::optional<SummaryBlock> windowHardwareSummary(const Construction& construction,
    const std::optional<HardwareSelection>& given, const HardwareSystemName& nameOfSystem)
{
    if (isDoorConstruction(construction))
        return doorHardwareSummary(construction.doorHardwareComponents);
    const std::optional<HardwareSelection>& selection = given ? given : construction.hardwareSelection;
    if (!selection || !hasOpeningLeaf(construction)
        || construction.hardwareApplicability == ConfigApplicability::notApplicable)
        return std::nullopt;

    Construction equipped = construction;
    equipped.hardwareSelection = selection;
    const auto patio = activePatioOverlay(equipped);
    QStringList openings;
    addOpenings(construction.rootSection, patio ? patio->targetPaneId : QString(), openings);
    const QString& code = selection->systemCode;
    return SummaryBlock{
        u"Оконная фурнитура "_s + (nameOfSystem ? nameOfSystem(code) : fallbackHardwareName(code)),
        QStringList{dedupeSummaryLines(openings).join(u", "_s)}
            + optionLines(*selection, containsShtulpLeaf(construction.rootSection)),
    };
}

QString hardwareSystemDisplayName(const QString& code, const QList<QJsonObject>& systems)
{
    for (const QJsonObject& entry : systems) {
        const QJsonObject system = unwrapHardwareSystem(entry);
        if (trimmedOrNull(system, u"system_code").value_or(u"accado-v1"_s) != code)
            continue;
        const QString name = (trimmedTextOf(system, u"brand") + u' ' + trimmedTextOf(system, u"series")).trimmed();
        return name.isEmpty() ? code : name;
    }
    constexpr Word names[] = {
        {"accado-v1"_L1, u"ACCADO"},
        {"maco-multi-matic-v1"_L1, u"MACO MULTI-MATIC"},
        {"futuruss-v1"_L1, u"Futuruss"},
        {"winkhaus-activpilot-concept-v1"_L1, u"Winkhaus"},
        {"roto-nx-pvc-v1"_L1, u"Roto NX"},
    };
    const QString name = wordOf(names, code);
    return name.isEmpty() ? code : name;
}
