/*
 * Turns the article slots that the server sends into structs, finds the article that counts for
 * each, and carries a member's choice back. `articleSlotsOf` reads the slots,
 * `selectionMapOfSlots` lays the choices over the stored articles, and `shownArticleOf` and
 * `articleRow` make a drop-down of the result. `articleDecided` puts the new choice into
 * `commissioning.articles`, where the next selection picks it up.
 */
#include "catalogs/commissioning/article_slot.h"

#include "catalogs/commissioning/article_texts.h"
#include "catalogs/commissioning/onboarding_values.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString articleRowPrefix = u"article:"_s; // keeps the slots' keys apart from those of other decisions

static ArticleCandidate readCandidate(const QJsonObject& json)
{
    // Sizes named kly are read as heights and those named klg as widths. A bound that cannot be
    // read stays unset, which means open at that end.
    return {.code = textOf(json, u"article_code"),
        .name = trimmedTextOf(json, u"name"),
        .height = {parseLooseInt(json["kly_min_mm"_L1]), parseLooseInt(json["kly_max_mm"_L1])},
        .width = {parseLooseInt(json["klg_min_mm"_L1]), parseLooseInt(json["klg_max_mm"_L1])},
        .axisMm = numFromNumberOrText(json["axis_mm"_L1]),
        .handing = trimmedTextOf(json, u"handing"),
        .variant = trimmedTextOf(json, u"variant_code"),
        .isDefault = isTrue(json, u"is_default_candidate"),
        .details = textsOf(listOf(json, u"production_choice_details")),
        .dependencies = textsOf(listOf(json, u"production_dependency_notes")),
        .availability = trimmedTextOf(json, u"production_availability_note")};
}

static ArticleSlot readSlot(const QJsonObject& json, const QString& unnamed)
{
    ArticleSlot slot{.key = textOf(json, u"key"),
        .label = textOr(json["label"_L1], unnamed),
        .preferredArticle = trimmedTextOf(json, u"preferred_article_code"),
        .defaultArticle = trimmedTextOf(json, u"default_article_code"),
        .componentType = trimmedTextOf(json, u"component_type_code"),
        .componentFamily = trimmedTextOf(json, u"component_family_code"),
        .packageFamily = trimmedTextOf(json, u"package_family_code"),
        .openingMode = trimmedTextOf(json, u"opening_mode"),
        .handleMode = trimmedTextOf(json, u"handle_mode"),
        .placement = trimmedTextOf(json, u"placement"),
        .strikeGeometry = trimmedTextOf(json, u"profile_strike_geometry_code"),
        .strikeRole = trimmedTextOf(json, u"profile_strike_role"),
        .profileSystem = trimmedTextOf(json, u"profile_system_label"),
        .grooveAxisMm = parseLooseInt(json["hardware_groove_axis_mm"_L1]),
        .height = {parseLooseInt(json["match_kly_min_mm"_L1]), parseLooseInt(json["match_kly_max_mm"_L1])},
        .width = {parseLooseInt(json["match_klg_min_mm"_L1]), parseLooseInt(json["match_klg_max_mm"_L1])},
        .notes = trimmedTextOf(json, u"notes"),
        .selectionMode = textOf(json, u"selection_mode"),
        .isAssortmentApplied = isTrue(json, u"supplier_assortment_applied"),
        .blocker = trimmedTextOf(json, u"blocker_message")};
    // Candidates keep the server's order, which becomes the order of the options in the drop-down.
    for (const QJsonObject& candidate : objectsOf(listOf(json, u"candidates")))
        slot.candidates.append(readCandidate(candidate));
    return slot;
}

QList<ArticleSlot> articleSlotsOf(const QJsonObject& onboarding, QStringView key, const QString& unnamed)
{
    QList<ArticleSlot> places;
    for (const QJsonObject& slot : objectsOf(listOf(onboarding, key)))
        places.append(readSlot(slot, unnamed));
    return places;
}

ArticleSelection selectionMapOfSlots(const QList<ArticleSlot>& places, const Commissioning& commissioning)
{
    ArticleSelection selection;
    // The assignment overwrites, so of two slots with one key the later counts even when it brings
    // nothing: A1 followed by an empty article leaves the key empty.
    for (const ArticleSlot& slot : places)
        selection[slot.key] = slot.preferredArticle.isEmpty() ? slot.defaultArticle : slot.preferredArticle;
    // Comes after the loop so that the member's choices replace what the slots brought.
    selection.insert(commissioning.articles);
    return selection;
}

const ArticleCandidate* candidateOf(const ArticleSlot& slot, const QString& article)
{
    const auto found = std::ranges::find(slot.candidates, article, &ArticleCandidate::code);
    // Points into the slot's own list, so it holds as long as the slot lives and its candidates
    // are not changed.
    return found == slot.candidates.end() ? nullptr : &*found;
}

QString shownArticleOf(const ArticleSlot& slot, const ArticleSelection& selection)
{
    // A key that is missing from the selection gives an empty article. One that is set but not
    // among the candidates is not shown either, while the selection itself keeps it.
    const QString article = selection.value(slot.key);
    return candidateOf(slot, article) ? article : QString();
}

OnboardingRow articleRow(const ArticleSlot& slot, const QString& article)
{
    OnboardingRow row{
        .key = articleRowKey(slot), .label = hardwareSlotTitle(slot), .help = hardwareSlotHint(slot), .value = article};
    for (const ArticleCandidate& candidate : slot.candidates)
        row.options.append({candidate.code, candidateText(candidate)});
    return row;
}

QString articleRowKey(const ArticleSlot& slot)
{
    // `articleDecided` cuts off the same prefix, so the two have to change together.
    return articleRowPrefix + slot.key;
}

Commissioning articleDecided(Commissioning commissioning, const QString& rowKey, const QString& value)
{
    // An empty value is no choice and leaves everything as it was, so a choice can be replaced but
    // not taken back here.
    if (value.isEmpty())
        return commissioning;
    // "article:drive" with the value 123 stores 123 under the slot key "drive". A key without the
    // prefix is another decision of the maker and goes to `changes`.
    if (rowKey.startsWith(articleRowPrefix))
        commissioning.articles.insert(rowKey.sliced(articleRowPrefix.size()), value);
    else
        commissioning.changes.insert(rowKey, value);
    return commissioning;
}

void appendPreferredArticle(QJsonArray& saved, const ArticleSlot& slot, const QString& article)
{
    if (!article.isEmpty())
        saved.append(QJsonObject{{u"key"_s, slot.key}, {u"preferred_article_code"_s, article}});
}
