/*
 * Builds the onboarding data of three hardware makers: slots with candidate articles, and a status
 * for each branch of the setup. Each builder first prepares its slots, then passes them with the
 * company's earlier decisions to takePreferredArticles, and only then writes them to JSON. The
 * Futuruss and Roto answers start from the decided object and replace their own keys in it, while
 * the Maco answer consists of its own keys alone. No state is kept here between calls.
 */
#include "demo/catalogs/commissioning.h"
#include "demo/catalogs/hardware_slots.h"
#include "demo/catalogs/price_lists.h"

using namespace Qt::StringLiterals;

namespace {

// A slot with an empty candidate list, so that clients also meet a place for which nothing can be
// chosen.
QJsonObject slotWithoutArticles()
{
    return {{u"key"_s, u"middle-press"_s}, {u"label"_s, u"Средний прижим"_s},
        {u"component_type_code"_s, u"middle_press"_s}, {u"match_kly_min_mm"_s, 2101}, {u"candidates"_s, QJsonArray()}};
}

bool isStrike(const QJsonObject& slot)
{
    return textOf(slot, u"component_type_code") == "strike_plate"_L1;
}

// Its strike plates have to fit the profile.
QList<QJsonObject> macoSlots()
{
    QList<QJsonObject> places = demoHardwareSlots(u"maco-multi-matic-v1"_s, {550, 1100, 1900});
    for (QJsonObject& slot : places)
        if (isStrike(slot)) {
            // Cuts the fixed prefix and the suffix: "strike_plate_turn_tilt_profile" would leave
            // the role between them.
            const QString role =
                textOf(slot, u"component_family_code").remove(u"strike_plate_"_s).remove(u"_profile"_s);
            slot.insert("profile_strike_role"_L1, role); // "turn_tilt"
            slot.insert("profile_strike_geometry_code"_L1, u"euro-13"_s);
        }
    places.append(slotWithoutArticles());
    return places;
}

// What there is to choose by, where there is a choice.
void describeRotoArticles(QJsonObject& slot)
{
    QJsonArray candidates;
    // Taken by value, since each article is extended and then collected in a new array; the list
    // inside the slot does not change by itself.
    for (QJsonObject article : objectsOf(listOf(slot, u"candidates"))) {
        QJsonArray details;
        // A length of zero skips the whole line, including the number of cams; the weight line
        // below works in the same way.
        if (const int lengthMm = integerOf(article, u"boy_mm"))
            details.append(u"Длина %1 мм, запорных цапф: %2"_s.arg(lengthMm).arg(integerOf(article, u"kp_count")));
        if (const int mostKg = integerOf(article, u"max_sash_weight_kg"))
            details.append(u"Створки до %1 кг"_s.arg(mostKg));
        article.insert("production_choice_details"_L1, details);
        // The limit itself does not count: 100 kg gets no note, 130 kg does. Likewise the
        // availability note below starts at three cams.
        if (integerOf(article, u"max_sash_weight_kg") > 100)
            article.insert("production_dependency_notes"_L1, QJsonArray{u"усиленная ответная часть на раме"_s});
        if (integerOf(article, u"kp_count") > 2)
            article.insert("production_availability_note"_L1, u"Под заказ, три недели"_s);
        candidates.append(article);
    }
    // A slot with one candidate keeps its original list, without the details gathered above.
    if (candidates.size() > 1)
        slot.insert("candidates"_L1, candidates);
}

// The same drives again, with the short dornmass.
QJsonObject shortDornmass(QJsonObject drive)
{
    QJsonArray candidates;
    for (QJsonObject article : objectsOf(listOf(drive, u"candidates"))) {
        article.insert("article_code"_L1, textOf(article, u"article_code") + u"-D8"_s);
        candidates.append(article);
    }
    // The slot came by value, so the caller's drive is untouched. The suffix goes on the
    // candidates, the key and the default article alike: otherwise the default would name no
    // candidate, and two slots would share a key.
    drive.insert("candidates"_L1, candidates);
    drive.insert("key"_L1, textOf(drive, u"key") + u"-D8"_s);
    drive.insert("default_article_code"_L1, textOf(drive, u"default_article_code") + u"-D8"_s);
    drive.insert("component_family_code"_L1, u"roto_turn_tilt_drive_ksr_fixed_d8"_s);
    return drive;
}

QList<QJsonObject> rotoSlots()
{
    QList<QJsonObject> places{slotWithoutArticles()};
    for (QJsonObject slot : demoHardwareSlots(u"roto-nx-pvc-v1"_s, {700, 1500})) {
        describeRotoArticles(slot);
        const bool isDrive = textOf(slot, u"component_type_code") == "drive"_L1;
        const bool isKsr = isDrive && textOf(slot, u"opening_mode") == "turn_tilt"_L1;
        // Only turn and tilt drives get KYS; a drive with another opening mode gets KYO, and slots
        // that are not drives get no handle mode.
        if (isDrive)
            slot.insert("handle_mode"_L1, isKsr ? u"KYS"_s : u"KYO"_s);
        if (isKsr) {
            slot.insert("package_family_code"_L1, u"roto_p_turn_tilt_ksr_fixed_standard"_s);
            slot.insert("component_family_code"_L1, u"roto_turn_tilt_drive_ksr_fixed_d15"_s);
            // Copied after the handle mode and package family are set, so the copy inherits them
            // and replaces only the component family. It comes just before its original in the
            // list.
            places.append(shortDornmass(slot));
        }
        // Applies to tilt drives whose range begins above 1200 mm; one that begins at exactly 1200
        // stays selectable. The candidates remain in the blocked slot.
        if (isDrive && textOf(slot, u"opening_mode") == "tilt"_L1 && integerOf(slot, u"match_klg_min_mm") > 1200) {
            slot.insert("selection_mode"_L1, u"blocked"_s);
            slot.insert("blocker_message"_L1, u"Для фрамуги такой ширины приводы ещё не проверены."_s);
        }
        places.append(slot);
    }
    return places;
}

// Keeps the articles the predicate accepts, in their order. The list may end up empty, and the
// mark is set even then, so an empty slot can be told from one that was never filtered.
void leaveDelivered(QJsonObject& slot, const std::function<bool(const QString&)>& isDelivered)
{
    QJsonArray left;
    for (const QJsonObject& article : objectsOf(listOf(slot, u"candidates")))
        if (isDelivered(textOf(article, u"article_code")))
            left.append(article);
    slot.insert("candidates"_L1, left);
    slot.insert("supplier_assortment_applied"_L1, true);
}

QJsonObject strikeOf(const QJsonObject& profileSystem)
{
    const int axisMm = integerOf(profileSystem, u"hardware_groove_axis_mm");
    // Axis 13 gives the default F-SPSP-13 and the alternative F-SPSP-13-5 with the thicker seal;
    // axis 9 gives F-SPSP-9 and F-SPSP-9-5.
    const QString article = u"F-SPSP-%1"_s.arg(axisMm);
    const auto plate = [&](const QString& seal, bool isDefault) {
        return QJsonObject{{u"article_code"_s, isDefault ? article : article + u"-5"_s},
            {u"name"_s, u"Ответная планка"_s}, {u"axis_mm"_s, axisMm}, {u"variant_code"_s, seal},
            {u"is_default_candidate"_s, isDefault}};
    };
    return {{u"key"_s, profileSystem["id"_L1]}, {u"profile_strike_role"_s, u"standard"_s},
        {u"profile_system_label"_s,
            QString(textOf(profileSystem, u"brand") + u' ' + textOf(profileSystem, u"series")).trimmed()},
        {u"hardware_groove_axis_mm"_s, axisMm}, {u"default_article_code"_s, article},
        {u"notes"_s, axisMm == 13 ? QJsonValue() : u"Паз сдвинут: проверьте планку на образце профиля."_s},
        {u"candidates"_s, QJsonArray{plate(u"seal_4_0"_s, true), plate(u"seal_5_0"_s, false)}}};
}

QString readyOnce(bool isDecided)
{
    return isDecided ? u"configured_for_production"_s : u"enabled_unconfigured"_s;
}

} // namespace

QJsonObject futurussOnboarding(
    const DemoCatalogs& catalogs, const QString& /*productionId*/, const QJsonObject& decided)
{
    const QString key = u"futuruss_profile_strike_defaults"_s;
    QList<QJsonObject> strikes;
    // Every active window system gets a strike row, whether or not this production has it enabled,
    // which is why the production id goes unused.
    for (const QJsonObject& system : catalogs.profileSystems)
        if (textOf(system, u"system_type") == "window"_L1 && isTrue(system, u"is_active"))
            strikes.append(strikeOf(system));
    takePreferredArticles(strikes, listOf(decided, key));
    // The hinge pad has a status of its own: other decisions do not settle it, only a pad family
    // that is filled in.
    const bool hasPad = !textOf(decided, u"futuruss_hidden_hinge_pad_family").isEmpty();
    // Starting from the decided object carries fields such as the pad family over into the answer;
    // the two inserts then replace the strikes and statuses.
    QJsonObject json = decided;
    json.insert(key, listToJson(strikes));
    json.insert("branch_statuses"_L1,
        QJsonArray{branchStatus(u"Поворотно-откидная створка"_s, readyOnce(!decided.isEmpty())),
            branchStatus(u"Профильные ответные планки v2"_s, readyOnce(!decided.isEmpty())),
            branchStatus(u"Скрытые петли runtime overlay"_s, readyOnce(hasPad)),
            branchStatus(u"Редкие group 10 стратегии"_s, u"source_gap"_s)});
    return json;
}

QJsonObject macoOnboarding(
    const DemoCatalogs& /*catalogs*/, const QString& /*productionId*/, const QJsonObject& decided)
{
    const QString key = u"maco_preferred_articles"_s, strikesKey = u"maco_profile_strike_defaults"_s;
    QList<QJsonObject> places = macoSlots();
    // Both decided lists are applied while strikes and other slots still share one list; the split
    // follows, so each array gets slots with the decisions in them.
    takePreferredArticles(places, listOf(decided, key));
    takePreferredArticles(places, listOf(decided, strikesKey));
    QJsonArray strikes, others;
    // Picks the target array for each slot, and the order within both arrays stays that of
    // macoSlots.
    for (const QJsonObject& slot : places)
        (isStrike(slot) ? strikes : others).append(slot);
    return {{key, others}, {strikesKey, strikes},
        {u"branch_statuses"_s,
            QJsonArray{branchStatus(u"Поворотно-откидная створка"_s, readyOnce(!decided.isEmpty())),
                branchStatus(u"Профильные ответные планки v2"_s, readyOnce(!decided.isEmpty())),
                branchStatus(u"Базовый штульп standard"_s, u"configured_for_preview"_s),
                branchStatus(u"Security / i.S. / RC"_s, u"deferred"_s)}}};
}

QJsonObject rotoOnboarding(const DemoCatalogs& catalogs, const QString& productionId, const QJsonObject& decided)
{
    const QString key = u"roto_preferred_articles"_s, systemId = u"hardware-roto-nx-pvc-v1"_s;
    QList<QJsonObject> places = rotoSlots();
    // Without an assortment for this production and system nothing is filtered, and the slots
    // carry no supplier mark. An assortment that exists but is empty is still applied.
    if (catalogs.assortments.contains(productionId + u'|' + systemId))
        for (QJsonObject& slot : places)
            leaveDelivered(
                slot, [&](const QString& article) { return isDelivered(catalogs, productionId, systemId, article); });
    // Runs after the filter, so decisions are matched against the candidates that are left.
    takePreferredArticles(places, listOf(decided, key));
    QJsonObject json = decided;
    // Replaces the decided list under the same key with the full slots; the other decided fields
    // stay as they were.
    json.insert(key, listToJson(places));
    json.insert("branch_statuses"_L1,
        QJsonArray{branchStatus(u"Первый KSR turn_tilt P"_s, readyOnce(!decided.isEmpty())),
            branchStatus(u"Профильные ответки [23]/[28]"_s, readyOnce(!decided.isEmpty())),
            branchStatus(u"RC / TiltSafe / security"_s, u"deferred"_s),
            branchStatus(u"Dornmass 25 и двери"_s, u"deferred"_s)});
    return json;
}
