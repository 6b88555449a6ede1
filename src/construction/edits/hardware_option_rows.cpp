#include "construction/edits/hardware_option_rows.h"

#include "construction/hardware/maco_options.h"
#include "core/json.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;
using enum OpeningType;

namespace {

// The options by name: in the rows, and where one of them had to go.
const QString microvent = u"Микровентиляция"_s;
const QString hiddenHinges = u"Скрытые петли"_s;
const QString antiBurglary = u"Антивзлом"_s;
const QString tiltFirst = u"Tilt First"_s;
const QString mishandlingDevice = u"Блокиратор"_s;
const QString adjustableTiltHinge = u"Регулируемые петли"_s;

// Everything that a row depends on.
struct OptionFacts {
    const Construction& construction;
    const HardwareOffer& offer;
    const QJsonObject& hardwarePreview;
    HardwareSelection selection = shownHardwareSelection(construction, offer);
    OpeningLeaves leaves{construction.rootSection};
    bool isAccado = selection.systemCode == "accado-v1"_L1;
    bool isMaco = isMacoSelection(selection);
    bool isFuturuss = selection.systemCode == "futuruss-v1"_L1;
    bool isRoto = selection.systemCode == "roto-nx-pvc-v1"_L1;
    bool isWinkhaus = selection.systemCode == "winkhaus-activpilot-concept-v1"_L1;

    bool isAllowed(HardwareHandleMode mode) const { return isRoto || offer.handleModes.allowedModes.contains(mode); }
    HardwareHandleMode shownHandleMode() const
    {
        return selection.tiltFirst ? HardwareHandleMode::kyo : selection.handleMode;
    }
};

QList<HardwareOptionChoice<HardwareShtulpPassiveStrategy>> passiveSashChoices(const OptionFacts& facts)
{
    using enum HardwareShtulpPassiveStrategy;
    if (!(facts.isAccado || facts.isMaco) || !facts.leaves.has(shtulp))
        return {};
    const HardwareShtulpPassiveStrategy chosen = facts.selection.shtulpPassiveStrategy;
    return {
        {drive, u"С приводом"_s,
            u"Пассивная штульповая створка открывается штульповым приводом. Удобно, когда нужна привычная механика "
            "управления пассивной створкой."_s,
            chosen == drive},
        {twoEspagnolette, u"Два шпингалета"_s,
            u"Пассивная штульповая створка запирается двумя шпингалетами сверху и снизу. Применяется как более простая "
            "штульповая схема без отдельного привода."_s,
            chosen == twoEspagnolette},
    };
}

QString kyoExplanation(const OptionFacts& facts)
{
    if (facts.isRoto)
        return u"Вариационный привод Roto NX подбирается по диапазону высоты фальца створки (KLY). В списке участвуют "
               "только приводы и комплектующие из подтверждённого прайса поставщика."_s;
    if (facts.isMaco)
        return u"Вариационный привод MACO подбирается по диапазону высоты створки. Фактическая высота ручки должна "
               "приходить из подтверждённого source, а не вычисляться как геометрический центр."_s;
    return u"Ручка по центру створки. Это основной вариант для поворотно-откидной фурнитуры, в котором доступны "
           "большинство опций и стандартная логика подбора."_s;
}

QList<HardwareOptionChoice<HardwareHandleMode>> handlePositionChoices(const OptionFacts& facts)
{
    if (!(facts.isAccado || facts.isMaco || facts.isRoto) || !facts.leaves.opensByTurning())
        return {};
    const auto choice = [&](HardwareHandleMode mode, const QString& title, const QString& description) {
        const bool isAllowed = facts.isAllowed(mode);
        const bool isChosen = facts.shownHandleMode() == mode;
        const QString reason =
            isAllowed ? QString() : u"режим «"_s + title + u"» отключён в настройках производства."_s;
        return HardwareOptionChoice<HardwareHandleMode>{mode, isChosen && !isAllowed ? noLongerOffered(title) : title,
            withUnavailableReason(description, reason), isChosen, isAllowed || isChosen};
    };
    return {
        choice(
            HardwareHandleMode::kyo, facts.isAccado ? u"По центру"_s : u"Вариационная высота"_s, kyoExplanation(facts)),
        choice(HardwareHandleMode::kys, u"Фикс. высота"_s,
            u"Фиксированная высота ручки. Применяется, когда ручку нужно поставить на заданной высоте, а не "
            "рассчитывать по центру створки."_s),
    };
}

HardwareOptionRow futurussHinges(const OptionFacts& facts, const QString& description)
{
    const HardwareSelection& selection = facts.selection;
    HardwareOptionRow row{HardwareOption::hiddenHinges, hiddenHinges, description, effectiveHiddenHinges(selection)};
    if (needsHiddenHinges(selection, facts.construction, facts.offer.sashes)) {
        const QString what = selection.tiltFirst ? u"Антивзлом + Tilt First подтверждён"_s
            : facts.leaves.has(shtulp)           ? u"взломостойкий штульп подтверждён"_s
                                       : u"взломостойкая фрамуга подтверждена"_s;
        row.isEnabled = false;
        row.explanation = withUnavailableReason(description,
            u"Futuruss "_s + what + u" каталогом только через скрытые петли; это обязательная часть комплекта."_s);
    } else if (!hiddenHingesAvailable(selection, facts.leaves)) {
        row.isEnabled = row.isOn;
        row.explanation = withUnavailableReason(description,
            u"для текущего типа открывания Futuruss скрытые петли ещё не подтверждены runtime-рецептом."_s);
    }
    return row;
}

HardwareOptionRow macoRow(
    const MacoOptionSpec& option, const MacoOptionRules& rules, const HardwareSelection& selection)
{
    const bool isOn = macoOptionsOf(selection).contains(option.code);
    return {.option = HardwareOption::macoOption,
        .title = option.title,
        .explanation = withUnavailableReason(option.description, rules.macoOptionReason(option)),
        .isOn = isOn,
        .isEnabled = isOn || rules.macoOptionApplicable(option),
        .macoCode = option.code};
}

void addHiddenHinges(QList<HardwareOptionRow>& rows, const OptionFacts& facts)
{
    const QString description =
        u"Скрытые петли убирают видимую петлевую группу с окна. Применяются, когда клиенту важен чистый внешний вид и "
        "подтверждённый каталогом скрытый петлевой комплект."_s;
    if (facts.isMaco)
        rows.append(macoRow(
            macoOptionCatalog().first(), MacoOptionRules(facts.construction, facts.offer.sashes), facts.selection));
    else if (facts.isFuturuss)
        rows.append(futurussHinges(facts, description));
    else if (facts.isAccado)
        rows.append({.option = HardwareOption::hiddenHinges,
            .title = hiddenHinges,
            .explanation = withUnavailableReason(description, u"В каталоге ACCADO нет скрытых петель для ПВХ-окон."_s),
            .isEnabled = false});
}

QList<HardwareOptionRow> securityRows(const OptionFacts& facts)
{
    const HardwareSelection& selection = facts.selection;
    QList<HardwareOptionRow> rows;
    if ((facts.isAccado || facts.isMaco || facts.isFuturuss) && takesMicrovent(selection.systemCode, facts.leaves))
        rows.append({HardwareOption::microvent, microvent,
            u"Микровентиляция добавляет щелевое положение створки для небольшого постоянного притока воздуха без "
            "полного открывания окна."_s,
            selection.microvent});
    addHiddenHinges(rows, facts);
    const bool hasShtulp = facts.leaves.has(shtulp);
    if (antiBurglaryAvailable(selection, facts.leaves) && !(facts.isAccado && hasShtulp))
        rows.append({HardwareOption::antiBurglary, antiBurglary,
            u"Антивзломная комплектация усиливает запирание створки: вместо обычных точек ставятся противовзломные "
            "элементы и ответные части. Применяется, когда нужен повышенный уровень защиты окна."_s,
            selection.antiBurglary});
    if ((facts.isAccado || facts.isFuturuss || facts.isWinkhaus) && facts.isAllowed(HardwareHandleMode::kyo)
        && facts.leaves.areAll({turnTilt}) && facts.shownHandleMode() == HardwareHandleMode::kyo
        && !selection.mishandlingDevice)
        rows.append({HardwareOption::tiltFirst, tiltFirst,
            u"Tilt First меняет логику ручки: сначала доступно откидывание, а полное открывание требует "
            "дополнительного действия. Применяется для детской безопасности и помещений, где поворотное открывание "
            "нужно ограничить."_s,
            selection.tiltFirst});
    return rows;
}

QList<HardwareOptionRow> comfortRows(const OptionFacts& facts)
{
    const HardwareSelection& selection = facts.selection;
    QList<HardwareOptionRow> rows;
    if (facts.isAccado && facts.leaves.hasTurnTiltOrShtulp() && !selection.tiltFirst)
        rows.append({HardwareOption::mishandlingDevice, mishandlingDevice,
            u"Блокиратор ошибочного открывания не дает створке одновременно уйти в поворот и откидывание. Применяется, "
            "чтобы защитить фурнитуру от неправильного положения ручки."_s,
            selection.mishandlingDevice});
    if (!facts.isMaco)
        return rows;
    if (facts.leaves.has(tilt))
        rows.append({HardwareOption::adjustableTiltHinge, adjustableTiltHinge,
            u"Заменяет нижнюю откидную петлю MACO на регулируемую. Применяется, когда на фрамуге нужна дополнительная "
            "регулировка положения створки после монтажа."_s,
            selection.adjustableTiltHinge});
    if (macoFanlightCamChoiceOffered(facts.hardwarePreview))
        rows.append({HardwareOption::fanlightFourCams, u"Гетриба фрамуги: 4 цапфы"_s,
            u"Для этой ширины фрамуги каталог MACO дает гетрибу на 3 или 4 цапфы. Оставьте включенной для 4 точек "
            "запирания; выключите, если производству нужна версия на 3 цапфы."_s,
            selection.macoFanlightDriveFourCams});
    const MacoOptionRules rules(facts.construction, facts.offer.sashes);
    for (const MacoOptionSpec& option : macoOptionCatalog().sliced(1)) // the first one stands with the hinges
        rows.append(macoRow(option, rules, selection));
    return rows;
}

QStringList notesOf(const OptionFacts& facts)
{
    QStringList notes;
    if (!facts.selection.tiltFirst)
        return notes;
    if (facts.isFuturuss && facts.selection.antiBurglary)
        notes.append(
            u"Futuruss Антивзлом + Tilt First подтверждён каталогом только через скрытые петли; они включаются "
            "как обязательная часть этой комбинации."_s);
    notes.append(u"В комплект Tilt First входит встроенная функция детского замка."_s);
    notes.append(u"Tilt First доступен только с центральной ручкой. Фиксированная высота отключена."_s);
    return notes;
}

QStringList optionNames(const HardwareSelection& selection)
{
    const std::pair<bool, QString> options[] = {{selection.microvent, microvent},
        {effectiveHiddenHinges(selection), hiddenHinges}, {selection.antiBurglary, antiBurglary},
        {selection.tiltFirst, tiltFirst}, {selection.mishandlingDevice, mishandlingDevice},
        {selection.adjustableTiltHinge, adjustableTiltHinge}, {!selection.overlaySelections.isEmpty(), u"Patio"_s}};
    QStringList names;
    for (const auto& [isOn, name] : options)
        if (isOn)
            names.append(name);
    const QStringList macoOptions = macoOptionsOf(selection);
    for (const MacoOptionSpec& option : macoOptionCatalog())
        if (macoOptions.contains(option.code) && !names.contains(option.title))
            names.append(option.title);
    return names;
}

} // namespace

HardwareOptionRows hardwareOptionRows(
    const Construction& construction, const HardwareOffer& offer, const QJsonObject& hardwarePreview)
{
    const OptionFacts facts{construction, offer, hardwarePreview};
    return {.passiveSash = passiveSashChoices(facts),
        .handlePosition = handlePositionChoices(facts),
        .security = securityRows(facts),
        .comfort = comfortRows(facts),
        .notes = notesOf(facts)};
}

Construction setHardwareOption(
    Construction construction, const HardwareOffer& offer, const HardwareOptionRow& row, bool isOn)
{
    switch (row.option) {
    case HardwareOption::microvent:
        return setMicrovent(std::move(construction), offer, isOn);
    case HardwareOption::hiddenHinges:
        return setHiddenHinges(std::move(construction), offer, isOn);
    case HardwareOption::antiBurglary:
        return setAntiBurglary(std::move(construction), offer, isOn);
    case HardwareOption::tiltFirst:
        return setTiltFirst(std::move(construction), offer, isOn);
    case HardwareOption::mishandlingDevice:
        return setMishandlingDevice(std::move(construction), offer, isOn);
    case HardwareOption::adjustableTiltHinge:
        return setAdjustableTiltHinge(std::move(construction), offer, isOn);
    case HardwareOption::fanlightFourCams:
        return setMacoFanlightFourCams(std::move(construction), offer, isOn);
    case HardwareOption::macoOption:
        break;
    }
    return setMacoOption(std::move(construction), offer, row.macoCode, isOn);
}

QStringList optionsLeftOut(const HardwareSelection& before, const HardwareSelection& after)
{
    QStringList names = optionNames(before);
    const QStringList kept = optionNames(after);
    names.removeIf([&kept](const QString& name) { return kept.contains(name); });
    return names;
}

QString noLongerOffered(const QString& name)
{
    return name + u" · больше не предлагается"_s;
}

QString withUnavailableReason(const QString& description, const QString& reason)
{
    return reason.isEmpty() ? description : u"Почему недоступно: "_s + reason + u"\n\n"_s + description;
}

bool macoFanlightCamChoiceOffered(const QJsonObject& hardwarePreview)
{
    for (const QJsonObject& sash : objectsOf(listOf(hardwarePreview, u"sashes"))) {
        if (textOf(sash, u"opening_type") != "tilt"_L1)
            continue;
        for (const QJsonObject& binding : objectsOf(listOf(sash, u"bindings"))) {
            if (textOf(binding, u"component_family_code") != "drive_tilt_dm15_center_handle"_L1)
                continue;
            QSet<qint64> cams;
            for (const QJsonObject& candidate : objectsOf(listOf(binding, u"candidates")))
                cams.insert(parseInteger(candidate.value("kp_count"_L1)).value_or(0));
            if (cams.contains(3) && cams.contains(4))
                return true;
        }
    }
    return false;
}
