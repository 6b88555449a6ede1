#include "positions/replaced_parts.h"

#include "construction/edits/distribution.h"
#include "construction/edits/divisions.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/hardware_option_rows.h"
#include "construction/edits/size_edits.h"
#include "construction/hardware/hardware_summary.h"
#include "construction/position_summary.h"
#include "construction/profiles/chosen_profiles.h"
#include "constructor/outline_picker.h"
#include "core/json.h"
#include "core/replaced_words.h"
#include "core/text.h"
#include "positions/connector_dialogs.h"
#include "specification/hardware/hardware_section_model.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

QString millimetres(double mm)
{
    return u"%1 мм"_s.arg(std::lround(mm));
}

template <OverallSizeKind kind> QString sideOf(const Construction& window)
{
    return window.outerShape.kind == OuterShapeKind::trapezoid ? millimetres(sizeOf(window, kind)) : QString();
}

QString systemOf(const Construction& window)
{
    return window.profileSnapshot ? window.profileSnapshot->label : QString();
}

QString divisionOf(const Construction& window)
{
    QStringList places;
    for (const DivisionKey& line : rootDivisions(window))
        if (const auto place = placeOf(window, line))
            places.append(QString::number(std::lround(place->positionMm())));
    const bool isRectangle = window.outerShape.kind == OuterShapeKind::rect;
    const QString words = (isRectangle ? QString() : uncapitalized(outerShapeLabel(window.outerShape)) + u", "_s)
        + uncapitalized(openingSummaryWord(window.rootSection));
    return places.isEmpty() ? words : words + u", деление на "_s + places.join(u" и "_s) + u" мм"_s;
}

QString fillingOf(const Construction& window)
{
    if (window.glassApplicability == ConfigApplicability::notApplicable)
        return u"без заполнения"_s;
    if (hasDifferingAreaFillings(window))
        return u"разное по секциям"_s;
    return window.glassSnapshot ? window.glassSnapshot->label : u"не выбрано"_s;
}

QString thresholdOf(const Construction& window)
{
    if (!isDoorConstruction(window))
        return {};
    return window.doorThreshold.mode == DoorThresholdMode::aluminum ? u"алюминиевый"_s : u"рамный"_s;
}

QString extendersOf(const Construction& window)
{
    QStringList widths;
    for (const AdditionalProfileItem& item : window.additionalProfiles.items)
        widths.append(QString::number(std::lround(item.widthMmSnapshot)));
    return widths.isEmpty() ? u"нет"_s : widths.join(u" + "_s) + u" мм"_s;
}

QString hardwareOf(const Construction& window)
{
    if (window.hardwareApplicability == ConfigApplicability::notApplicable)
        return u"без фурнитуры"_s;
    if (!hasOpeningLeaf(window))
        return u"не требуется"_s;
    if (isDoorConstruction(window))
        return u"дверная"_s;
    if (!window.hardwareSelection)
        return u"не выбрана"_s;
    QStringList words{hardwareSystemDisplayName(window.hardwareSelection->systemCode, {})};
    words += optionsLeftOut(*window.hardwareSelection, HardwareSelection());
    return words.join(u", "_s);
}

QString hingeCoversOf(const Construction& window)
{
    return window.hardwareSelection ? coverFinishLabel(window.hardwareSelection->hingeCoverFinish, {}) : QString();
}

QString handleOf(const Construction& window)
{
    if (!window.hardwareSelection)
        return {};
    return window.hardwareSelection->handleMode == HardwareHandleMode::kyo ? u"по центру"_s : u"фикс. высота"_s;
}

template <std::optional<ProfileElementSnapshot> ProfileSnapshot::*element> QString profileOf(const Construction& window)
{
    const bool isChosen = window.profileSnapshot && (*window.profileSnapshot).*element;
    return isChosen ? (*((*window.profileSnapshot).*element)).name : QString();
}

// A part of a window as the screen names it. Where the words are the same and the values aren't, that is said.
struct WindowPart {
    QString label;
    QString (*words)(const Construction& window);
    QJsonArray (*values)(const QJsonObject& configuration) = [](const QJsonObject&) { return QJsonArray(); };
    bool isOfWhole = false; // an assembled position has one for all its windows
};

const QList<WindowPart>& windowParts()
{
    using Json = const QJsonObject&;
    static const QList<WindowPart> parts{
        {u"Профили"_s, systemOf, [](Json json) { return QJsonArray{json["profileSystemId"_L1]}; }, true},
        {u"Ширина"_s, [](const Construction& window) { return millimetres(window.width); }},
        {u"Высота"_s, [](const Construction& window) { return millimetres(window.height); }},
        {u"Высота слева"_s, sideOf<OverallSizeKind::leftHeight>},
        {u"Высота справа"_s, sideOf<OverallSizeKind::rightHeight>},
        {u"Форма и створки"_s, divisionOf,
            [](Json json) {
                return QJsonArray{json["outerShape"_L1], json["rootSection"_L1]};
            }},
        {u"Заполнение"_s, fillingOf,
            [](Json json) {
                const QJsonValue ofAreas = json["fillingOverrides"_L1]; // by the panes that there are
                return QJsonArray{json["glassSnapshot"_L1], json["glassApplicability"_L1], ofAreas,
                    ofAreas.isUndefined() ? QJsonValue() : json["rootSection"_L1]};
            }},
        {u"Раскладка шпросов"_s,
            [](const Construction& window) { return window.decorativeBars.isEmpty() ? u"нет"_s : u"есть"_s; },
            [](Json json) { return QJsonArray{json["decorativeBars"_L1]}; }},
        {u"Порог"_s, thresholdOf},
        {u"Расширительные профили"_s, extendersOf,
            [](Json json) { return QJsonArray{json["additionalProfileAttachments"_L1]}; }},
        {u"Цвет профиля"_s, colorWords,
            [](Json json) {
                return QJsonArray{json["lamination"_L1], json["laminationType"_L1], json["profileFinish"_L1]};
            },
            true},
        {u"Накладки петель"_s, hingeCoversOf},
        {u"Расположение ручки"_s, handleOf},
        {u"Фурнитура"_s, hardwareOf, [](Json json) { return QJsonArray{json["doorHardwareSelection"_L1]}; }},
    };
    return parts;
}

// Other systems have others.
const QList<WindowPart>& profilesOfSystem()
{
    static const QList<WindowPart> parts{{u"Рама"_s, profileOf<&ProfileSnapshot::frameElement>},
        {u"Створка"_s, profileOf<&ProfileSnapshot::sashElement>},
        {u"Импост"_s, profileOf<&ProfileSnapshot::mullionElement>}};
    return parts;
}

QString line(const QString& label, const QString& theirs, const QString& mine)
{
    return theirs == mine ? label + u": есть отличия"_s : replacedText(label, theirs, mine);
}

QStringList windowLines(const Construction& theirs, const Construction& mine, const QString& window)
{
    QStringList lines;
    const QJsonObject here = comparableJson(theirs), there = comparableJson(mine);
    const bool isOneSystem = profileSystemIdOf(theirs) == profileSystemIdOf(mine);
    for (const auto& [label, words, values, isOfWhole] :
        windowParts() + (isOneSystem ? profilesOfSystem() : QList<WindowPart>())) {
        const QString theirWords = words(theirs), myWords = words(mine);
        const bool isElsewhere =
            theirWords.isEmpty() != myWords.isEmpty() && values(here).isEmpty(); // it went with its part
        if (!isElsewhere && (theirWords != myWords || values(here) != values(there)))
            lines.append(line(
                window.isEmpty() || isOfWhole ? label : window + u", "_s + uncapitalized(label), theirWords, myWords));
    }
    if (lines.isEmpty() && here != there) // a reinforcement, say
        lines.append(line(window.isEmpty() ? u"Профили"_s : window + u", профили"_s, {}, {}));
    return lines;
}

QString connectorWords(const PositionDraft& draft)
{
    QStringList names;
    for (const AssemblyConnection& connection : draft.connections)
        names.append(connection.connectorName.isEmpty() ? u"соединитель не выбран"_s : connection.connectorName);
    return names.join(u", "_s);
}

// As the member's own screen numbers it, if it is there.
QString windowName(const PositionVersions& versions, const QString& key, const QString& name = u"Позиция %1"_s)
{
    for (const PositionContent* shown : {&versions.mine, &versions.opened, &versions.now})
        if (const AssemblyModule* module = windowWithKey(shown->draft, key))
            return name.arg(shownModuleNumber(shown->draft.modules, *module));
    return {};
}

QString joinedWords(const PositionVersions& versions, const PositionDraft& draft, const AssemblyModule& module)
{
    QString words = u"добавлено изделие %1 × %2 мм"_s.arg(std::lround(module.width)).arg(std::lround(module.height));
    for (const AssemblyConnection& joint : draft.connections)
        if (const AssemblyModule* neighbour = draft.module(joint.fromModuleIndex);
            neighbour && joint.toModuleIndex == module.moduleIndex) {
            const QString key = windowKeyOf(*neighbour);
            words += u' ' + connectorSideWord(joint.side);
            if (windowWithKey(versions.mine.draft, key)) // else its number is another one's on the member's screen
                words += windowName(versions, key, u" от Позиции %1"_s);
        }
    return words;
}

// What somebody has made of the whole: "добавлено изделие 870 × 1400 мм справа от Позиции 1, удалена Позиция 2". Who
// has only changed a window that the other one took away reads "изменена Позиция 2".
QString structureWords(const PositionVersions& versions, const PositionDraft& draft, const PositionDraft& other)
{
    const PositionDraft& opened = versions.opened.draft;
    QStringList words;
    for (const AssemblyModule& module : draft.modules)
        if (!windowWithKey(opened, windowKeyOf(module)))
            words.append(joinedWords(versions, draft, module));
    for (const AssemblyModule& module : opened.modules)
        if (!windowWithKey(draft, windowKeyOf(module)))
            words.append(u"удалена "_s + windowName(versions, windowKeyOf(module)));
    if (words.isEmpty() && connectorWords(draft) == connectorWords(opened))
        for (const AssemblyModule& module : opened.modules)
            if (const QString key = windowKeyOf(module);
                !windowWithKey(other, key) && windowWithKey(draft, key)->construction != module.construction)
                words.append(u"изменена "_s + windowName(versions, key));
    return words.isEmpty() ? connectorWords(draft) : words.join(u", "_s);
}

bool isJoinedAlike(const PositionDraft& one, const PositionDraft& other)
{
    const auto isSameJoint = [](const AssemblyConnection& a, const AssemblyConnection& b) {
        return a.toJson() == b.toJson();
    };
    return std::ranges::equal(one.modules, other.modules, {}, windowKeyOf, windowKeyOf)
        && std::ranges::equal(one.connections, other.connections, isSameJoint);
}

} // namespace

QStringList replacedParts(const PositionVersions& versions, const MergedPosition& merged)
{
    const PositionContent &theirs = merged.theirs, &mine = merged.mine;
    QStringList lines;
    if (theirs.notes != mine.notes) {
        const auto quoted = [](const QString& text) { return text.isEmpty() ? text : u'«' + text + u'»'; };
        lines.append(line(u"Примечание"_s, quoted(theirs.notes), quoted(mine.notes)));
    }
    if (theirs.quantity != mine.quantity)
        lines.append(line(u"Количество"_s, u"%1 шт."_s.arg(theirs.quantity), u"%1 шт."_s.arg(mine.quantity)));
    if (!isJoinedAlike(theirs.draft, mine.draft)) {
        const QString theirWords = structureWords(versions, versions.now.draft, versions.mine.draft);
        const QString myWords = structureWords(versions, versions.mine.draft, versions.now.draft);
        lines.append(replacedText(u"Состав сборки"_s, theirWords, theirWords == myWords ? u"с отличиями"_s : myWords));
    }
    for (const AssemblyModule& module : theirs.draft.modules)
        if (const AssemblyModule* own = windowWithKey(mine.draft, windowKeyOf(module))) {
            const bool isOneOfSeveral = versions.mine.draft.modules.size() > 1;
            lines += windowLines(module.construction, own->construction,
                isOneOfSeveral ? windowName(versions, windowKeyOf(module)) : QString());
        }
    lines.removeDuplicates();
    return lines;
}
