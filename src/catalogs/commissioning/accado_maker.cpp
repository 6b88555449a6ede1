/*
 * Gives commissioning its ACCADO part: the sections of rows to show, a function that applies one
 * changed row, and the body to save. Settings are put in order on reading: small readers turn
 * whatever is stored into a known code, a length or a list, and both the rows and the body go
 * through them. `accadoDecided` writes to `changes` and leaves `onboarding` alone, so a plain
 * decision is stored as its row gave it and interpreted at the next read. `accadoMaker` at the end
 * hands these functions out, since the rest sits in an unnamed namespace.
 */
#include "catalogs/commissioning/commissioning.h"
#include "construction/hardware/hardware_settings.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

// Ties a lamination colour to the code under which its hinge cover finishes are stored and to the
// heading of its rows.
struct AccadoLamination {
    LaminationColor color;
    QString code; // here white is a colour of its own
    QString label;
};

// The order here is that of the rows in the finishes section. The codes also end the keys of those
// rows, and `chooseFinish` looks them up again in this list.
const QList<AccadoLamination>& accadoLaminations()
{
    static const QList<AccadoLamination> laminations{
        {LaminationColor::none, u"none"_s, u"Белый ПВХ"_s},
        {LaminationColor::white, u"white"_s, u"Белый глянец"_s},
        {LaminationColor::anthracite, u"anthracite"_s, u"Антрацит"_s},
        {LaminationColor::goldenOak, u"golden_oak"_s, u"Золотой дуб"_s},
        {LaminationColor::mahogany, u"mahogany"_s, u"Махагон"_s},
    };
    return laminations;
}

// A decision with a code of its own. Every code that is none of the options reads as the usual one.
struct AccadoDecision {
    QString key, label;
    QList<DecisionOption> options;
    QString usual;
    RowPlace place = RowPlace::leftHalf;

    QString codeIn(const Commissioning& commissioning) const
    {
        // A stored number and a numeric text take the same way to the options. For the upper
        // hinge, 9 finds the option "9", while 10 is no option and gives the usual "13".
        const QJsonValue code = decisionOf(commissioning, key);
        const auto number = parseInteger(code); // " 9 " is a 9
        return allowedValueOr(number ? QJsonValue(*number) : code, options, usual);
    }
};

const AccadoDecision& upperHingeAxis()
{
    // The option codes have to stay whole numbers in text form, because `accadoBody` sends this
    // decision as an integer.
    static const AccadoDecision decision{u"upper_sash_hinge_axis_mm"_s, u"Верхняя петля на створке"_s,
        {{u"9"_s, u"9 мм"_s}, {u"13"_s, u"13 мм"_s}}, u"13"_s};
    return decision;
}

const QList<AccadoDecision>& accadoStrategies()
{
    // Options that several strategies share. The list below copies them when it is built, so they
    // have to come first.
    static const DecisionOption espagnolette{u"drive_espagnolette"_s, u"Шпингалеты привода"_s};
    static const DecisionOption extension{u"corner_transfer_extension"_s, u"Угловые передачи + удлинители"_s};
    static const QList<AccadoDecision> decisions{
        {u"tilt_first_lower_node_strategy"_s, u"Нижний узел Tilt First"_s,
            {{u"espagnolette_middle_lock"_s, u"Шпингалет + средний запор"_s},
                {u"corner_transfer_extension"_s, u"Угловая передача + удлинитель"_s}},
            u"espagnolette_middle_lock"_s, RowPlace::rightHalf},
        {u"turn_kyo_contour_strategy"_s, u"Поворотная KYO"_s,
            {espagnolette, {u"long_corner_transfer"_s, u"Удлинённые угловые передачи"_s}, extension},
            espagnolette.code},
        {u"fanlight_kyo_contour_strategy"_s, u"Фрамуга KYO"_s, {espagnolette, extension}, espagnolette.code,
            RowPlace::rightHalf},
        {u"shtulp_active_package_family"_s, u"Активная штульповая створка"_s,
            {{u"shtulp_active_turn_tilt_kyo"_s, u"KYO: поворотно-откидная"_s},
                {u"shtulp_active_turn_tilt_kys"_s, u"KYS: поворотно-откидная"_s}},
            u"shtulp_active_turn_tilt_kyo"_s},
    };
    return decisions;
}

// Nobody chooses it here; it goes back as it came.
const AccadoDecision& passiveShtulp()
{
    // The labels are empty because no row is made from this decision; the options only serve to
    // tell known codes from unknown ones.
    static const AccadoDecision decision{u"shtulp_passive_package_family"_s, {},
        {{u"shtulp_passive_drive_kyo"_s, {}}, {u"shtulp_passive_two_espagnolette_kyo"_s, {}},
            {u"shtulp_passive_two_espagnolette_kys"_s, {}}},
        u"shtulp_passive_drive_kyo"_s};
    return decision;
}

// From which size of the sash its corner transfers get extensions.
struct AccadoThreshold {
    QString key, label;
    RowPlace place;

    int millimetresIn(const Commissioning& commissioning) const
    {
        // Zero is a valid threshold. A missing, unreadable or negative length gives 700, and so
        // does one too large for an int, which is checked before the cast: -5 and 3000000000 both
        // read as 700.
        const auto length = parseLooseInt(decisionOf(commissioning, key));
        return length && *length >= 0 && *length <= std::numeric_limits<int>::max() ? int(*length) : 700;
    }
};

const QList<AccadoThreshold>& accadoThresholds()
{
    static const QList<AccadoThreshold> thresholds{
        {u"turn_corner_extension_min_klg_mm"_s, u"Порог удлинителей поворотной, KLG"_s, RowPlace::leftHalf},
        {u"fanlight_corner_extension_min_kly_mm"_s, u"Порог удлинителей фрамуги, KLY"_s, RowPlace::rightHalf},
    };
    return thresholds;
}

// Handle modes, in the order in which they were switched on. There is always one.

const QString modesKey = u"handle_modes_enabled"_s;
const QString defaultModeKey = u"default_handle_mode"_s;

QStringList enabledModes(const Commissioning& commissioning)
{
    // Texts are trimmed and put in capitals before they are compared, so duplicates show up after
    // that: " kys", "KYS" and "X" together give just KYS. When nothing known is left, KYO stands
    // in, which lets callers take `first()`.
    QStringList modes;
    for (const QJsonValue& value : decisionOf(commissioning, modesKey).toArray())
        if (const QString mode = textOf(value).trimmed().toUpper(); mode == "KYO"_L1 || mode == "KYS"_L1)
            modes.append(mode);
    modes.removeDuplicates();
    return modes.isEmpty() ? QStringList{u"KYO"_s} : modes;
}

QString defaultMode(const Commissioning& commissioning)
{
    const QStringList modes = enabledModes(commissioning);
    // Any text but KYS counts as KYO. If the mode found that way is switched off, the first
    // enabled one takes its place: with KYS alone enabled, a stored KYO gives KYS.
    const QString wanted = textOf(decisionOf(commissioning, defaultModeKey)).trimmed().toUpper();
    const QString mode = wanted == "KYS"_L1 ? wanted : u"KYO"_s;
    return modes.contains(mode) ? mode : modes.first();
}

void switchMode(Commissioning& commissioning, const QString& mode, bool isOn)
{
    QStringList modes = enabledModes(commissioning);
    // Has to be read before the new list is stored. Suppose KYS is stored as the default while
    // just KYO is enabled: the default reads as KYO. Read after KYS is switched on, it would jump
    // to KYS although nobody chose that.
    const QString byDefault = defaultMode(commissioning);
    // A request to switch off the last mode changes nothing, so the list keeps at least one entry.
    if (isOn && !modes.contains(mode))
        modes.append(mode);
    else if (!isOn && modes.size() > 1)
        modes.removeAll(mode);
    // List and default are written together, so that the default is one of the enabled modes. With
    // KYO and KYS on and KYO the default, switching KYO off stores KYS for both.
    commissioning.changes.insert(modesKey, QJsonArray::fromStringList(modes));
    commissioning.changes.insert(defaultModeKey, modes.contains(byDefault) ? byDefault : modes.first());
}

// The decorative hinge covers of a lamination: the main finish, then perhaps a second one. Whatever else is stored,
// more finishes or laminations that nobody knows here, stays behind them.

const QString finishesKey = u"hinge_cover_finishes"_s;
// These two prefixes exist in row keys and are not sent to the server. What follows the first
// colon is the lamination code.
const QString mainFinishKey = u"main_finish:"_s;
const QString secondFinishKey = u"second_finish:"_s;

QStringList storedFinishes(const Commissioning& commissioning, const QString& laminationCode)
{
    // The choice between new and stored is made for each lamination on its own: one that has an
    // array in `changes` uses it, even an empty one, and the others still read from `onboarding`.
    const QJsonValue chosen = commissioning.changes.value(finishesKey)[laminationCode];
    const QJsonValue finishes = chosen.isArray() ? chosen : commissioning.onboarding.value(finishesKey)[laminationCode];
    return textsOf(finishes.toArray());
}

QStringList hingeCoverFinishesForLamination(const Commissioning& commissioning, const AccadoLamination& lamination)
{
    // Finishes that the catalog does not know are skipped, and two at most are taken: from a
    // stored a, unknown, b, c the fields show a and b. With no known finish the table's default
    // for the colour is used. Callers take `first()` of the result, so the table needs a non-empty
    // list for each lamination above.
    QStringList codes;
    for (const QString& finish : storedFinishes(commissioning, lamination.code))
        if (std::ranges::find(hingeCoverFinishCatalog(), finish, &HingeCoverFinish::code)
            != hingeCoverFinishCatalog().end())
            codes.append(finish);
    codes.removeDuplicates();
    return codes.isEmpty() ? hingeCoverFinishTable().value(lamination.color) : codes.first(qMin(2, codes.size()));
}

QJsonObject hingeCoverFinishes(const Commissioning& commissioning)
{
    // Starting from the stored object keeps laminations that are not in the list above. For the
    // known ones the whole stored list goes back, including finishes that no field shows; the
    // defaults step in where nothing is stored.
    QJsonObject finishes = objectOf(commissioning.onboarding, finishesKey);
    for (const AccadoLamination& lamination : accadoLaminations()) {
        const QStringList stored = storedFinishes(commissioning, lamination.code);
        finishes.insert(lamination.code,
            QJsonArray::fromStringList(
                stored.isEmpty() ? hingeCoverFinishesForLamination(commissioning, lamination) : stored));
    }
    return finishes;
}

void chooseFinish(Commissioning& commissioning, const QString& rowKey, const QString& finish)
{
    const bool isMain = rowKey.startsWith(mainFinishKey);
    const QString code = rowKey.section(u':', 1);
    // The key has to come from a row of `accadoFinishes`: its lamination is taken to exist and is
    // dereferenced at once.
    const auto lamination = std::ranges::find(accadoLaminations(), code, &AccadoLamination::code);
    const QStringList shown = hingeCoverFinishesForLamination(commissioning, *lamination);
    // The field that was not touched keeps its finish. Clearing the second field leaves an empty
    // text, which is removed. Choosing the second finish as the main one gives the same code
    // twice, and one entry remains.
    QStringList after{isMain ? finish : shown.first(), isMain ? shown.value(1) : finish};
    after.removeAll(QString());
    after.removeDuplicates();
    // With a, b, c stored, a and b are shown. Changing the second to d gives a, d, c: b was
    // replaced and is not brought back, c stays behind. Clearing the second gives a alone, because
    // an appended c would move up into the field just cleared.
    if (after.size() >= shown.size()) // else one that no field shows would become the second
        for (const QString& stored : storedFinishes(commissioning, code))
            if (!shown.contains(stored) && !after.contains(stored))
                after.append(stored);
    // Starts from the choices already made, so that those for other laminations survive.
    QJsonObject chosen = objectOf(commissioning.changes, finishesKey);
    chosen.insert(code, QJsonArray::fromStringList(after));
    commissioning.changes.insert(finishesKey, chosen);
}

OnboardingSection accadoModes(const Commissioning& commissioning)
{
    const QStringList modes = enabledModes(commissioning);
    // The value is "true" or empty, and `accadoDecided` takes any text that is not empty as
    // switched on. The key is the mode itself.
    const auto tick = [&modes](const QString& mode, const QString& label) {
        return OnboardingRow{
            .kind = RowKind::tick, .key = mode, .label = label, .value = modes.contains(mode) ? u"true"_s : QString()};
    };
    OnboardingRow byDefault{
        .key = defaultModeKey, .label = u"Режим ручки по умолчанию"_s, .value = defaultMode(commissioning)};
    // Just the enabled modes are offered as the default, in the order in which they were switched
    // on.
    for (const QString& mode : modes)
        byDefault.options.append({mode, mode});
    return {.key = u"modes"_s,
        .title = u"Схемы створок"_s,
        .description = u"Доступные режимы ручки и значение по умолчанию."_s,
        .icon = u"vertical_split"_s,
        .heading = u"Режимы ручки"_s,
        .rows = {tick(u"KYO"_s, u"KYO: ручка по центру"_s), tick(u"KYS"_s, u"KYS: фиксированная высота"_s), byDefault}};
}

OnboardingSection accadoHinges(const Commissioning& commissioning)
{
    OnboardingSection section{.key = u"hinges"_s,
        .title = u"Петли и узлы"_s,
        .description = u"Производственные решения по петлям, Tilt First и KYO."_s,
        .icon = u"tune"_s,
        .heading = u"Петли и стратегии"_s};
    // Rows alternate between left and right half in the order of these lists: upper hinge and Tilt
    // First, then turn and fanlight. The active shtulp sash is a left half followed by another,
    // the first threshold. A new or moved entry needs its `place` checked against its neighbours.
    for (const AccadoDecision& decision : QList{upperHingeAxis()} + accadoStrategies())
        section.rows.append({.key = decision.key,
            .place = decision.place,
            .label = decision.label,
            .value = decision.codeIn(commissioning),
            .options = decision.options});
    for (const AccadoThreshold& threshold : accadoThresholds())
        section.rows.append({.kind = RowKind::number,
            .key = threshold.key,
            .place = threshold.place,
            .label = threshold.label,
            .value = QString::number(threshold.millimetresIn(commissioning))});
    return section;
}

OnboardingSection accadoFinishes(const Commissioning& commissioning)
{
    OnboardingSection section{.key = u"finishes"_s,
        .title = u"Отделка"_s,
        .description = u"Цвета декоративных накладок по ламинации."_s,
        .icon = u"palette"_s,
        .heading = u"Декоративные накладки"_s};
    for (const AccadoLamination& lamination : accadoLaminations()) {
        const QStringList chosen = hingeCoverFinishesForLamination(commissioning, lamination);
        QList<DecisionOption> all, others{{QString(), u"Не показывать"_s}};
        for (const HingeCoverFinish& finish : hingeCoverFinishCatalog()) {
            all.append({finish.code, finish.label});
            // The main finish is left out of the second field, so the same colour cannot be picked
            // twice there.
            if (finish.code != chosen.first())
                others.append(all.last());
        }
        section.rows.append({.key = mainFinishKey + lamination.code,
            .place = RowPlace::leftHalf,
            .heading = lamination.label,
            .label = u"Основной цвет"_s,
            .value = chosen.first(),
            .options = all});
        // Without a second finish the value is empty, which matches the empty code of the first
        // option.
        section.rows.append({.key = secondFinishKey + lamination.code,
            .place = RowPlace::rightHalf,
            .label = u"Доп. вариант"_s,
            .value = chosen.value(1),
            .options = others});
    }
    return section;
}

QList<OnboardingSection> accadoSections(const Commissioning& commissioning)
{
    return {accadoModes(commissioning), accadoHinges(commissioning), accadoFinishes(commissioning)};
}

Commissioning accadoDecided(Commissioning commissioning, const QString& rowKey, const QString& value)
{
    // Mode rows use the bare mode as their key and finish rows a prefix. Any other row key is
    // already the name of the setting, so its value is stored under it as text, and the readers
    // check it later.
    if (rowKey == "KYO"_L1 || rowKey == "KYS"_L1)
        switchMode(commissioning, rowKey, !value.isEmpty());
    else if (rowKey.startsWith(mainFinishKey) || rowKey.startsWith(secondFinishKey))
        chooseFinish(commissioning, rowKey, value);
    else
        commissioning.changes.insert(rowKey, value);
    return commissioning;
}

QJsonObject accadoBody(const Commissioning& commissioning)
{
    // Built with the same readers as the rows, so defaults are sent even for settings that nobody
    // touched. The hinge axis goes as a number, 13 and not "13", the strategies as codes.
    QJsonObject body{{modesKey, QJsonArray::fromStringList(enabledModes(commissioning))},
        {defaultModeKey, defaultMode(commissioning)},
        {upperHingeAxis().key, upperHingeAxis().codeIn(commissioning).toInt()},
        {passiveShtulp().key, passiveShtulp().codeIn(commissioning)}, {finishesKey, hingeCoverFinishes(commissioning)}};
    for (const AccadoDecision& strategy : accadoStrategies())
        body.insert(strategy.key, strategy.codeIn(commissioning));
    for (const AccadoThreshold& threshold : accadoThresholds())
        body.insert(threshold.key, threshold.millimetresIn(commissioning));
    return body;
}

} // namespace

const HardwareMaker accadoMaker{
    .systemCode = u"accado-v1"_s,
    .name = u"ACCADO"_s,
    .shortName = u"ACCADO"_s,
    .title = u"Ввод ACCADO в работу"_s,
    .saveText = u"Сохранить ACCADO"_s,
    .savedText = u"Ввод ACCADO в работу сохранён"_s,
    .failedText = u"Не удалось сохранить ACCADO: "_s,
    .failedLoadText = u"Onboarding ACCADO пока недоступен: "_s,
    .priceListGap = u"В мастер-каталоге ACCADO пока есть артикулы с вариантами, которые нужно сначала разложить на "
                    "точные поставочные коды. До этого прайс нельзя безопасно использовать как ограничение подбора."_s,
    .sections = &accadoSections,
    .decided = &accadoDecided,
    .body = &accadoBody,
};
