#include "positions/replaced_texts.h"

#include "construction/edits/distribution.h"
#include "construction/edits/divisions.h"
#include "construction/edits/filling_edits.h"
#include "construction/edits/hardware_option_rows.h"
#include "construction/edits/size_edits.h"
#include "construction/hardware/hardware_summary.h"
#include "construction/position_summary.h"
#include "core/json.h"
#include "core/text.h"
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

QString divisionOf(const Construction& window)
{
    QStringList places;
    for (const DivisionKey& line : rootDivisions(window))
        if (const auto place = placeOf(window, line))
            places.append(QString::number(std::lround(place->positionMm())));
    const QString words = uncapitalized(openingSummaryWord(window.rootSection));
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

QString colorOf(const Construction& window)
{
    if (window.profileFinish)
        return window.profileFinish->label;
    const QString words = laminationWords(window);
    return words.isEmpty() ? u"белый"_s : words;
}

QString hardwareOf(const Construction& window)
{
    if (window.hardwareApplicability == ConfigApplicability::notApplicable)
        return u"без фурнитуры"_s;
    if (!window.hardwareSelection)
        return {};
    QStringList words{hardwareSystemDisplayName(window.hardwareSelection->systemCode, {})};
    words += optionsLeftOut(*window.hardwareSelection, HardwareSelection());
    return words.join(u", "_s);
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

// A part of a window, and the keys of its configuration that differ with it; without keys its words tell.
struct WindowPart {
    QString label;
    QString (*words)(const Construction& window);
    QStringList keys = {};
    bool isOfWhole = false; // an assembled position has one for all its windows
};

const QList<WindowPart>& windowParts()
{
    static const QList<WindowPart> parts{
        {u"Система"_s,
            [](const Construction& window) {
                return window.profileSnapshot ? window.profileSnapshot->label : u"не выбрана"_s;
            },
            {u"profileSystemId"_s}, true},
        {u"Ширина"_s, [](const Construction& window) { return millimetres(window.width); }},
        {u"Высота"_s, [](const Construction& window) { return millimetres(window.height); }},
        {u"Высота слева"_s, sideOf<OverallSizeKind::leftHeight>},
        {u"Высота справа"_s, sideOf<OverallSizeKind::rightHeight>},
        {u"Форма и створки"_s, divisionOf, {u"outerShape"_s, u"rootSection"_s}},
        {u"Заполнение"_s, fillingOf, {u"glassSnapshot"_s, u"fillingOverrides"_s, u"glassApplicability"_s}},
        {u"Раскладка шпросов"_s,
            [](const Construction& window) { return window.decorativeBars.isEmpty() ? u"нет"_s : u"есть"_s; },
            {u"decorativeBars"_s}},
        {u"Порог"_s, thresholdOf},
        {u"Расширительные профили"_s, extendersOf, {u"additionalProfileAttachments"_s}},
        {u"Рама"_s, profileOf<&ProfileSnapshot::frameElement>},
        {u"Створка"_s, profileOf<&ProfileSnapshot::sashElement>},
        {u"Импост"_s, profileOf<&ProfileSnapshot::mullionElement>},
        {u"Цвет профиля"_s, colorOf, {u"lamination"_s, u"laminationType"_s, u"profileFinish"_s}, true},
        {u"Накладки петель"_s,
            [](const Construction& window) {
                return window.hardwareSelection ? coverFinishLabel(window.hardwareSelection->hingeCoverFinish, {})
                                                : QString();
            }},
        {u"Расположение ручки"_s, handleOf},
        {u"Фурнитура"_s, hardwareOf, {u"hardwareApplicability"_s, u"doorHardwareSelection"_s}},
    };
    return parts;
}

QString line(const QString& label, const QString& theirs, const QString& mine)
{
    const auto orNone = [](const QString& value) { return value.isEmpty() ? u"нет"_s : value; };
    return theirs == mine ? label : u"%1: %2, у вас %3"_s.arg(label, orNone(theirs), orNone(mine));
}

QStringList windowLines(const Construction& theirs, const Construction& mine, const QString& window)
{
    QStringList lines;
    const QJsonObject here = theirs.toJson(false), there = mine.toJson(false);
    for (const auto& [label, words, keys, isOfWhole] : windowParts()) {
        const auto differs = [&](const QString& key) { return here.value(key) != there.value(key); };
        const QString his = words(theirs), own = words(mine);
        const bool isMissing = keys.isEmpty() && (his.isEmpty() || own.isEmpty()); // it goes with something else
        if (isMissing || (his == own && std::ranges::none_of(keys, differs)))
            continue;
        lines.append(line(window.isEmpty() || isOfWhole ? label : window + u", "_s + uncapitalized(label), his, own));
    }
    return lines;
}

QString connectorWords(const PositionDraft& draft)
{
    QStringList names;
    for (const AssemblyConnection& connection : draft.connections)
        names.append(connection.connectorName.isEmpty() ? u"соединитель не выбран"_s : connection.connectorName);
    return names.join(u", "_s);
}

// What somebody has made of the whole: "добавлено изделие 870 × 1400 мм, удалена Позиция 2".
QString structureWords(const PositionDraft& draft, const PositionDraft& opened)
{
    QStringList words;
    for (const AssemblyModule& module : draft.modules)
        if (!windowWithKey(opened, windowKeyOf(module)))
            words.append(
                u"добавлено изделие %1 × %2 мм"_s.arg(std::lround(module.width)).arg(std::lround(module.height)));
    for (const AssemblyModule& module : opened.modules)
        if (!windowWithKey(draft, windowKeyOf(module)))
            words.append(u"удалена Позиция %1"_s.arg(shownModuleNumber(opened.modules, module)));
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

QStringList replacedTexts(const PositionVersions& versions, const MergedPosition& merged)
{
    const PositionContent &theirs = merged.theirs, &mine = merged.mine;
    QStringList lines;
    if (theirs.notes != mine.notes) {
        const auto quoted = [](const QString& text) { return text.isEmpty() ? u"пусто"_s : u'«' + text + u'»'; };
        lines.append(line(u"Примечание"_s, quoted(theirs.notes), quoted(mine.notes)));
    }
    if (theirs.quantity != mine.quantity)
        lines.append(line(u"Количество"_s, u"%1 шт."_s.arg(theirs.quantity), u"%1 шт."_s.arg(mine.quantity)));
    if (!isJoinedAlike(theirs.draft, mine.draft))
        lines.append(line(u"Состав сборки"_s, structureWords(versions.now.draft, versions.opened.draft),
            structureWords(versions.mine.draft, versions.opened.draft)));
    for (const AssemblyModule& module : theirs.draft.modules)
        if (const AssemblyModule* own = windowWithKey(mine.draft, windowKeyOf(module))) {
            const bool isOneOfSeveral = theirs.draft.modules.size() > 1;
            lines += windowLines(module.construction, own->construction,
                isOneOfSeveral ? u"Позиция %1"_s.arg(shownModuleNumber(theirs.draft.modules, module)) : QString());
        }
    lines.removeDuplicates();
    return lines;
}
