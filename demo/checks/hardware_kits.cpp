#include "demo/checks/checks.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

// The parts of a sash: which ones follows from how it opens and what was chosen, how long and how many from its size.

namespace {

struct Part {
    QString type;
    QString family;
    QString placement;
    int quantity = 1;
    QString edge = {}; // "KLG" or "KLY": it comes in lengths for that edge; else in one size
};

struct Wish {
    const DemoSash& sash;
    const HardwareSelection& selection;
    bool turns = sash.opening != "tilt"_L1;
    bool tilts = sash.opening != "turn"_L1;
    bool isMaco = isMacoSelection(selection);
    bool hasMicrovent = selection.microvent && turns && tilts;
};

QList<Part> drives(const Wish& wish)
{
    const HardwareSelection& selection = wish.selection;
    if (wish.sash.isPassive) {
        if (selection.shtulpPassiveStrategy == HardwareShtulpPassiveStrategy::drive)
            return {{u"stulp_drive"_s, u"shtulp_passive_drive"_s, u"sash_side"_s, 1, u"KLY"_s}};
        return {{u"stulp_espagnolette"_s, u"stulp_espagnolette_top"_s, u"top"_s},
            {u"stulp_espagnolette"_s, u"stulp_espagnolette_bottom"_s, u"bottom"_s}};
    }
    if (!wish.turns)
        return {{u"drive"_s, wish.isMaco ? u"drive_tilt_dm15_center_handle"_s : u"drive_tilt_center_handle"_s, u"top"_s,
            1, u"KLG"_s}};
    const QString mode = selection.handleMode == HardwareHandleMode::kys ? u"kys"_s : u"kyo"_s;
    return {{u"drive"_s, selection.antiBurglary ? u"drive_turn_tilt_kyo_k15_security"_s : u"drive_turn_tilt_"_s + mode,
        u"sash_side"_s, 1, u"KLY"_s}};
}

QList<Part> locksAround(const Wish& wish)
{
    const DemoSash& sash = wish.sash;
    QList<Part> parts;
    if (wish.turns && wish.tilts)
        parts.append({u"scissors"_s, u"scissors_standard"_s, u"upper"_s, 1, u"KLG"_s});
    if (!wish.turns)
        parts.append({u"scissors"_s, u"scissors_tilt_standard"_s, u"upper"_s, sash.klgMm > 1200 ? 2 : 1});
    if (sash.klgMm > 1250 && wish.tilts)
        parts.append({u"scissors"_s, u"additional_scissors"_s, u"upper"_s});
    parts.append({u"corner_transfer"_s, wish.hasMicrovent ? u"corner_transfer_microvent"_s : u"corner_transfer"_s,
        u"top_corner_side"_s});
    parts.append({u"corner_transfer"_s, u"corner_transfer_narrow"_s, u"bottom"_s});
    if (sash.klyMm > 900)
        parts.append({u"middle_lock"_s, u"middle_lock_vertical"_s, u"vertical"_s, (sash.klyMm - 200) / 700, u"KLY"_s});
    if (sash.klgMm > 900)
        parts.append({u"middle_lock"_s, u"middle_lock_horizontal"_s, u"bottom"_s, 1, u"KLG"_s});
    return parts;
}

QList<Part> hinges(const Wish& wish)
{
    const bool isHeavy = wish.sash.weightKg > heavySashKg;
    if (effectiveHiddenHinges(wish.selection))
        return {{u"hinge"_s, u"hidden_hinge_upper_100kg"_s, u"upper"_s},
            {u"hinge"_s, u"hidden_lower_hinge_100kg"_s, u"lower"_s}};
    if (!wish.turns)
        return {{u"hinge"_s,
                    wish.selection.adjustableTiltHinge ? u"tilt_turn_hinge_adjustable"_s : u"hinge_lower_frame_100kg"_s,
                    u"lower"_s, 2},
            {u"hinge"_s, u"hinge_lower_sash_3mm"_s, u"lower"_s, 2}};
    return {{u"hinge"_s, u"hinge_upper_frame_130kg"_s, u"upper"_s},
        {u"hinge"_s, u"hinge_upper_sash_13mm"_s, u"upper"_s},
        {u"hinge"_s, isHeavy ? u"hinge_lower_frame_130kg"_s : u"hinge_lower_frame_100kg"_s, u"lower"_s},
        {u"hinge"_s, isHeavy ? u"hinge_lower_sash_6mm"_s : u"hinge_lower_sash_3mm"_s, u"lower"_s}};
}

QList<Part> strikes(const Wish& wish)
{
    const int around = 2 * (wish.sash.klgMm + wish.sash.klyMm);
    QList<Part> parts{
        {u"strike_plate"_s, u"strike_plate_standard_profile"_s, u"frame_side"_s, std::max(2, around / 800)}};
    if (wish.turns && wish.tilts)
        parts.append({u"strike_plate"_s, u"strike_plate_turn_tilt_profile"_s, u"bottom"_s});
    if (wish.selection.antiBurglary)
        parts.append({u"strike_plate"_s, u"strike_plate_security_profile"_s, u"frame_side"_s, 4});
    if (wish.hasMicrovent)
        parts.append({u"strike_plate"_s, u"strike_plate_microvent_profile"_s, u"frame_side"_s});
    return parts;
}

QList<Part> partsOf(const Wish& wish)
{
    QList<Part> parts = drives(wish) + locksAround(wish) + hinges(wish) + strikes(wish);
    if (wish.selection.mishandlingDevice && wish.turns && wish.tilts)
        parts.append({u"mishandling_device"_s, u"mishandling_device_13mm"_s, u"sash_side"_s});
    if (wish.selection.systemCode == "accado-v1"_L1)
        parts.append({u"hinge_cover"_s, u"hinge_cover_set"_s, u"sash_side"_s});
    return parts;
}

// "A-HUF130KG-1200": the maker, the family in short, the length.
QString articleOf(const Wish& wish, const Part& part, int lengthMm = 0)
{
    QString article = wish.selection.systemCode.left(1).toUpper() + u'-';
    for (const QString& word : part.family.split(u'_'))
        article += word.front().isDigit() ? word.toUpper() : QString(word.front().toUpper());
    return lengthMm > 0 ? article + u'-' + QString::number(lengthMm) : article;
}

QJsonObject variant(const QString& article, bool isChosen, int pins)
{
    return {{u"article_code"_s, article}, {u"default_selected"_s, isChosen}, {u"kp_count"_s, pins}};
}

// The length that reaches over the edge, and its neighbours.
QJsonArray lengthsOf(const Wish& wish, const Part& part)
{
    const bool isWidth = part.edge == "KLG"_L1;
    const int edgeMm = isWidth ? wish.sash.klgMm : wish.sash.klyMm;
    QJsonArray variants;
    int from = 290;
    for (const int to : {600, 900, 1200, 1500, 1800, 2100, 2400}) {
        QJsonObject one = variant(articleOf(wish, part, to), edgeMm > from && edgeMm <= to, 1 + to / 900);
        one.insert(isWidth ? "klg_min_mm"_L1 : "kly_min_mm"_L1, from + 1);
        one.insert(isWidth ? "klg_max_mm"_L1 : "kly_max_mm"_L1, to);
        one.insert("boy_mm"_L1, to - 120);
        if (edgeMm > from - 300 && edgeMm <= to + 300)
            variants.append(one);
        from = to;
    }
    return variants;
}

QJsonArray variantsOf(const Wish& wish, const Part& part)
{
    if (part.family == "drive_tilt_dm15_center_handle"_L1) { // the member chooses between them
        const bool hasFour = wish.selection.macoFanlightDriveFourCams;
        return {variant(articleOf(wish, part, 3), !hasFour, 3), variant(articleOf(wish, part, 4), hasFour, 4)};
    }
    if (!part.edge.isEmpty())
        return lengthsOf(wish, part);
    QJsonObject one = variant(articleOf(wish, part), true, part.type == "corner_transfer"_L1 ? 2 : 1);
    if (part.type == "hinge"_L1)
        one.insert(
            "max_sash_weight_kg"_L1, part.family.contains("130"_L1) || part.family.contains("6mm"_L1) ? 130 : 100);
    return {one};
}

QJsonObject binding(const Wish& wish, const Part& part)
{
    const QJsonArray variants = variantsOf(wish, part);
    QString article;
    for (const QJsonValue& one : variants)
        if (one["default_selected"_L1].toBool())
            article = one["article_code"_L1].toString();
    return {{u"component_type_code"_s, part.type}, {u"component_family_code"_s, part.family},
        {u"placement"_s, part.placement}, {u"quantity_default"_s, part.quantity},
        {u"selection_basis"_s, textOrNull(part.edge)}, {u"resolved_default_article_code"_s, article},
        {u"candidates"_s, variants}};
}

// From the edge of the rebate, and to the same millimetre as in the drawing.
int middleOf(double sashMm)
{
    return int(std::lround(sashMm / 2)) - rebateMm;
}

// Of the handle above the lower edge of the rebate, or from its left one when the sash only tilts.
int handleHeight(const Wish& wish)
{
    if (!wish.turns)
        return middleOf(wish.sash.sizeMm.width());
    if (wish.selection.handleMode == HardwareHandleMode::kyo)
        return middleOf(wish.sash.sizeMm.height());
    int height = 170;
    for (const int fixed : {250, 400, 500, 600, 1050})
        if (fixed <= wish.sash.klyMm / 2)
            height = fixed;
    return height;
}

QString packageOf(const Wish& wish)
{
    if (wish.sash.isPassive)
        return u"shtulp_passive_drive"_s;
    QString family = wish.sash.opening;
    if (wish.hasMicrovent)
        family += u"_microvent"_s;
    if (wish.selection.antiBurglary)
        family += u"_security"_s;
    return effectiveHiddenHinges(wish.selection) ? family + u"_hidden_hinge"_s : family;
}

} // namespace

QJsonObject hardwareKit(const DemoSash& sash, const HardwareSelection& selection)
{
    const Wish wish{sash, selection};
    QJsonArray bindings;
    for (const Part& part : partsOf(wish))
        bindings.append(binding(wish, part));
    const int height = handleHeight(wish);
    return {{u"sash_index"_s, sash.index}, {u"opening_type"_s, sash.opening}, {u"klg_mm"_s, sash.klgMm},
        {u"kly_mm"_s, sash.klyMm}, {u"sash_weight_kg"_s, sash.weightKg}, {u"max_sash_weight_kg"_s, 130},
        {u"handle_height_mm"_s, height}, {u"handle_axis_offset_mm"_s, rebateMm},
        {u"handle_bottom_offset_mm"_s, height + rebateMm}, {u"package_family_code"_s, packageOf(wish)},
        {u"special_mode"_s, wish.hasMicrovent ? QJsonValue(u"microvent"_s) : QJsonValue()},
        {u"security_mode"_s, selection.antiBurglary ? QJsonValue(u"anti_burglary"_s) : QJsonValue()},
        {u"bindings"_s, bindings}};
}

QJsonObject hardwarePreview(const Construction& construction)
{
    const HardwareSelection selection = construction.hardwareSelection.value_or(HardwareSelection());
    QJsonArray kits;
    QJsonArray blockers;
    QJsonArray warnings;
    const auto say = [](QJsonArray& list, const DemoSash& sash, const QString& code, const QString& words) {
        list.append(QJsonObject{{u"severity"_s, u"warning"_s}, {u"code"_s, code},
            {u"message"_s, u"Створка %1: %2"_s.arg(sash.leafIndex + 1).arg(words)}});
    };
    for (const DemoSash& sash : demoSashes(construction)) {
        if (!sash.opens())
            continue;
        kits.append(hardwareKit(sash, selection));
        if (const QString refusal = sashRefusal(selection.systemCode, sash.opening, sash.klgMm, sash.klyMm);
            !refusal.isEmpty())
            say(blockers, sash, u"hardware_sash_size_unsupported"_s, refusal);
        else if (sash.weightKg > heavySashKg)
            say(warnings, sash, u"hardware_sash_weight"_s, u"вес %1 кг, проверьте петли"_s.arg(sash.weightKg));
    }
    const bool isNeeded = !kits.isEmpty() && construction.hardwareApplicability == ConfigApplicability::applicable;
    return {{u"system_code"_s, selection.systemCode}, {u"sashes"_s, isNeeded ? kits : QJsonArray()},
        {u"blockers"_s, blockers}, {u"warnings"_s, warnings},
        {u"status"_s,
            !isNeeded                ? u"not_applicable"_s
                : blockers.isEmpty() ? u"ready"_s
                                     : u"blocked"_s}};
}
