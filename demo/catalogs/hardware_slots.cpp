/*
 * Derives the slots for which a production picks hardware articles by asking hardwareKit for the
 * kits of sample sashes. Each part of a kit becomes a slot with a key, and addSlot merges slots
 * with equal keys, so their candidates gather in one place. takePreferredArticles later finds the
 * slots again by that key, which is why the way it is composed must agree with the saved
 * decisions.
 */
#include "demo/catalogs/hardware_slots.h"

#include "demo/checks/checks.h"

using namespace Qt::StringLiterals;

namespace {

// How the makers call a part of a kit. Families with the same name do one job: for heavy sashes, or with microvent.
struct PartName {
    QString family;
    QString label;
};

// Looks the family up first, so that variants like the 100 kg and 130 kg lower hinges share one
// name. A family without an entry keeps its code and takes its label from the component type; if
// that is unknown too, the label is empty.
PartName nameOf(const QJsonObject& part)
{
    static const QHash<QString, PartName> names{
        {u"scissors_standard"_s, {u"sash_scissors"_s, u"Ножницы створки"_s}},
        {u"corner_transfer_microvent"_s, {u"corner_transfer"_s, u"Угловая передача"_s}},
        {u"hinge_upper_frame_130kg"_s, {u"upper_frame_hinge"_s, u"Верхняя петля рамы"_s}},
        {u"hinge_upper_sash_13mm"_s, {u"upper_corner_hinge"_s, u"Верхняя угловая петля"_s}},
        {u"hinge_lower_frame_100kg"_s, {u"lower_frame_hinge"_s, u"Нижняя петля рамы"_s}},
        {u"hinge_lower_frame_130kg"_s, {u"lower_frame_hinge"_s, u"Нижняя петля рамы"_s}},
        {u"hinge_lower_sash_3mm"_s, {u"lower_sash_hinge"_s, u"Нижняя петля створки"_s}},
        {u"hinge_lower_sash_6mm"_s, {u"lower_sash_hinge"_s, u"Нижняя петля створки"_s}},
    };
    static const QHash<QString, QString> labels{{u"drive"_s, u"Привод"_s},
        {u"corner_transfer"_s, u"Угловая передача"_s}, {u"scissors"_s, u"Ножницы"_s},
        {u"middle_lock"_s, u"Средний запор"_s}, {u"strike_plate"_s, u"Ответная планка"_s}};
    const QString family = textOf(part, u"component_family_code");
    return names.value(family, {family, labels.value(textOf(part, u"component_type_code"))});
}

QJsonObject candidateOf(QJsonObject variant, const QString& name)
{
    variant.insert("name"_L1, name);
    // Renames the flag: take() removes the old key and hands over its value.
    variant.insert("is_default_candidate"_L1, variant.take("default_selected"_L1));
    return variant;
}

// The sashes that the usual article is made for are those of the slot.
QJsonObject slotOf(const QString& opening, const QJsonObject& part)
{
    const auto [family, label] = nameOf(part);
    const QString article = textOf(part, u"resolved_default_article_code");
    // A part selected by size has a usual article for each length. Its article then goes into the
    // key, so that the lengths become separate slots.
    const bool hasLengths = !textOf(part, u"selection_basis").isEmpty();
    // One strike plate does for all openings.
    const QString mode = textOf(part, u"component_type_code") == "strike_plate"_L1 ? QString() : opening;
    // Scissors for "turn" that are not selected by length get "turn|sash_scissors|". The bars stay
    // when a piece is empty, so the pieces keep their places.
    QJsonObject slot{{u"key"_s, QStringList{mode, family, hasLengths ? article : QString()}.join(u'|')},
        {u"label"_s, family + u" · "_s + label}, {u"opening_mode"_s, mode}, {u"component_family_code"_s, family},
        {u"component_type_code"_s, part["component_type_code"_L1]}, {u"placement"_s, part["placement"_L1]},
        {u"default_article_code"_s, article}};
    QJsonArray candidates;
    for (const QJsonObject& variant : objectsOf(listOf(part, u"candidates"))) {
        candidates.append(candidateOf(variant, label));
        // The limits of the usual article become match_kly_min_mm and so on. Limits it does not
        // have are left out of the slot.
        if (textOf(variant, u"article_code") == article)
            for (const QString& size : {u"kly_min_mm"_s, u"kly_max_mm"_s, u"klg_min_mm"_s, u"klg_max_mm"_s})
                if (variant.contains(size))
                    slot.insert(u"match_"_s + size, variant[size]);
    }
    slot.insert("candidates"_L1, candidates);
    return slot;
}

bool hasArticle(const QJsonObject& slot, const QString& article)
{
    return std::ranges::any_of(objectsOf(listOf(slot, u"candidates")),
        [&](const QJsonObject& candidate) { return textOf(candidate, u"article_code") == article; });
}

// The same part of another sash brings a further article for its slot.
void addSlot(QList<QJsonObject>& places, const QJsonObject& slot)
{
    const auto known =
        std::ranges::find_if(places, [&](const QJsonObject& one) { return one["key"_L1] == slot["key"_L1]; });
    // The first slot with a key stays, along with its label, default article and limits; later
    // ones can add candidates only.
    if (known == places.end()) {
        places.append(slot);
        return;
    }
    QJsonArray candidates = listOf(*known, u"candidates");
    for (QJsonObject candidate : objectsOf(listOf(slot, u"candidates")))
        if (!hasArticle(*known, textOf(candidate, u"article_code"))) {
            // The slot already has its default from the kit that made it, so added articles must
            // not claim to be one.
            candidate.insert("is_default_candidate"_L1, false);
            candidates.append(candidate);
        }
    // The list was taken out as a copy, so it is written back.
    known->insert("candidates"_L1, candidates);
}

} // namespace

QList<QJsonObject> demoHardwareSlots(const QString& systemCode, std::initializer_list<int> edgesMm)
{
    QList<QJsonObject> places;
    // The order matters because the first kit with a key sets the default. The light sash comes
    // before the heavy one, so its article wins where both share a slot.
    for (const QString& opening : {u"turn_tilt"_s, u"turn"_s, u"tilt"_s})
        for (const int edgeMm : edgesMm)
            for (const bool isHeavy : {false, true}) {
                // The sample sash has equal edges, and the heavy one of 100 kg also gets
                // microvent. Three edges give 3 * 3 * 2 = 18 kits.
                const DemoSash sash{
                    .opening = opening, .klgMm = edgeMm, .klyMm = edgeMm, .weightKg = isHeavy ? 100. : 30.};
                const QJsonObject kit = hardwareKit(sash, {.systemCode = systemCode, .microvent = isHeavy});
                for (const QJsonObject& part : objectsOf(listOf(kit, u"bindings")))
                    addSlot(places, slotOf(opening, part));
            }
    return places;
}

// Saved keys that match no slot are passed over, and slots without a decision keep what they had.
void takePreferredArticles(QList<QJsonObject>& places, const QJsonArray& decided)
{
    for (const QJsonObject& one : objectsOf(decided))
        for (QJsonObject& slot : places)
            if (slot["key"_L1] == one["key"_L1])
                slot.insert("preferred_article_code"_L1, one["preferred_article_code"_L1]);
}
