/*
 * Turns the construction in a workspace, together with the catalogs, into JSON: a summary of what
 * is chosen, the hardware with its purchase lines, and the material costs. The three workspace
 * functions at the end are the entry points, and the helpers above them each build one fragment.
 * The hardware system is found again in the catalogs on each call, and both the selection and the
 * lines rest on that lookup, so a system that the production does not carry shows as not selected.
 * Prices leave in one of two shapes, hidden or visible, depending first on what the asking member
 * may see.
 */
#include "construction/position_body.h"
#include "construction/position_summary.h"
#include "demo/assistant/workspace_answer.h"
#include "demo/catalogs/prices.h"
#include "demo/checks/checks.h"
#include "demo/documents/workshop_parts.h"
#include "demo/orders/order_products.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A choice from a catalog; the client knows the logos of these makers.
QJsonObject selectionOf(const QString& id, const QString& label, const QString& brand, const QString& catalog)
{
    static const QSet<QString> logos{u"profile_veka"_s, u"profile_grain"_s, u"hardware_accado"_s, u"hardware_maco"_s,
        u"hardware_futuruss"_s, u"hardware_roto"_s, u"hardware_winkhaus"_s};
    // The key joins catalog and brand in lower case, so the entries above must be lower case too:
    // "profile" and "VEKA" give "profile_veka", which has a logo. Glass and finishes pass neither
    // part, get the key "_" and so a null logo.
    const QString key = catalog + u'_' + brand.toLower();
    const QJsonValue logo = logos.contains(key)
        ? QJsonObject{{u"asset_key"_s, key}, {u"semantic_label"_s, u"Логотип "_s + brand}}
        : QJsonValue();
    // The status follows the id alone. A label can therefore stand beside "not_selected", as with
    // a construction that has words for its glass but no glass snapshot.
    return {{u"status"_s, id.isEmpty() ? u"not_selected"_s : u"selected"_s}, {u"id"_s, textOrNull(id)},
        {u"code"_s, QJsonValue()}, {u"label"_s, textOrNull(label)}, {u"brand"_s, textOrNull(brand)},
        {u"article"_s, QJsonValue()}, {u"logo"_s, logo}};
}

QJsonObject glassSelection(const Construction& construction)
{
    // The id is that of the main glass, while the label also names the fillings that override it
    // in single places.
    const auto& glass = construction.glassSnapshot;
    return selectionOf(glass ? glass->id : QString(), demoGlassWords(construction), {}, {});
}

QJsonObject profileSelection(const DemoWorkspaceQuestion& question)
{
    const auto& profile = question.workspace.construction.profileSnapshot;
    if (!profile)
        return selectionOf({}, {}, {}, {});
    // The snapshot is asked for id and label, the catalog for the brand. When the system is no
    // longer in the catalog, the selection stays "selected" but loses its brand and logo.
    const QJsonObject* known = withId(question.catalogs.profileSystems, profile->id);
    return selectionOf(profile->id, profile->label, known ? textOf(*known, u"brand") : QString(), u"profile"_s);
}

// Both conditions must hold. A window without an opening leaf gets no hardware even if a hardware
// selection is still stored in it.
bool needsHardware(const Construction& construction)
{
    return hasOpeningLeaf(construction) && construction.hardwareApplicability == ConfigApplicability::applicable;
}

// The production's system of this construction; empty without one.
QJsonObject hardwareSystemOf(const DemoWorkspaceQuestion& question)
{
    const Construction& construction = question.workspace.construction;
    if (!needsHardware(construction) || !construction.hardwareSelection)
        return {};
    // The construction stores a system code, not the id of a catalog entry, so the match goes by
    // code within the entries of this production, and the first one found wins.
    for (const QJsonObject& entry : hardwareOf(question.catalogs, question.productionId)) {
        const QJsonObject system = objectOf(entry, u"hardware_system");
        if (textOf(system, u"system_code") == construction.hardwareSelection->systemCode)
            return system;
    }
    return {};
}

QJsonObject hardwareSelectionOf(const DemoWorkspaceQuestion& question)
{
    const QJsonObject system = hardwareSystemOf(question);
    const QString brand = textOf(system, u"brand");
    // Trimming matters when no system was found: brand and series are then empty, and the space
    // between them would otherwise remain as a label.
    return selectionOf(
        textOf(system, u"id"), QString(brand + u' ' + textOf(system, u"series")).trimmed(), brand, u"hardware"_s);
}

QJsonObject finishSelection(const Construction& construction)
{
    // No lamination words means the plain white finish. Otherwise only the first letter is raised
    // and the rest stays as it was written.
    const QString words = laminationWords(construction), code = recordCodeOf(construction.lamination);
    QJsonObject finish =
        selectionOf(code, words.isEmpty() ? u"Белый"_s : words.left(1).toUpper() + words.mid(1), {}, {});
    // Replaces the null code that selectionOf puts in; a finish is the one selection here that
    // carries a code.
    finish.insert("code"_L1, code);
    return finish;
}

QJsonArray openingsOf(const Construction& construction)
{
    static const QHash<QString, QString> labels{{u"turn"_s, u"Поворотная"_s}, {u"tilt"_s, u"Откидная"_s},
        {u"turn_tilt"_s, u"Поворотно-откидная"_s}, {u"shtulp"_s, u"Штульповая"_s}};
    QJsonArray openings;
    // Fixed sashes are skipped, but the others keep their own index. If the second of three is
    // fixed, the result has two entries with the indexes of the first and third, so a position in
    // this array must not be used as a sash index.
    for (const QJsonObject& sash : objectsOf(buildSashList(construction.rootSection))) {
        const QString type = textOf(sash, u"opening_type");
        if (type != "fixed"_L1)
            openings.append(QJsonObject{{u"index"_s, sash["sash_index"_L1]}, {u"opening_type"_s, type},
                {u"label"_s, labels.value(type, u"Створка"_s)}, {u"handle_side"_s, sash["handle_side"_L1]}});
    }
    return openings;
}

// A part that is not needed reads "not_applicable" even when the profile has one: a fixed window
// whose profile names a sash still gets null for its article and name. Only a needed part can be
// "missing".
QJsonObject elementOf(const QString& role, const QString& label, const std::optional<ProfileElementSnapshot>& element,
    bool isNeeded = true)
{
    // An element counts as present with either a name or an article; one with both empty is
    // treated like none at all.
    const bool isThere = isNeeded && element && !(element->name.isEmpty() && element->article.isEmpty());
    return {{u"role"_s, role}, {u"label"_s, label},
        {u"resolution_status"_s,
            isThere        ? u"resolved"_s
                : isNeeded ? u"missing"_s
                           : u"not_applicable"_s},
        {u"article"_s, isThere ? textOrNull(element->article) : QJsonValue()},
        {u"name"_s, isThere ? textOrNull(element->name) : QJsonValue()}};
}

QJsonArray elementsOf(const Construction& construction)
{
    // An empty snapshot stands in when no profile is chosen, so the result has the same eight
    // roles in the same order either way.
    const ProfileSnapshot profile = construction.profileSnapshot.value_or(ProfileSnapshot());
    const int glassMm = construction.glassSnapshot ? construction.glassSnapshot->thicknessMm.value_or(0) : 0;
    // Looks for the bead made for exactly this glass thickness; below, the general bead of the
    // profile replaces it if there is none. With an entry for 24 mm only, glass of 24 mm takes
    // that entry and glass of 32 mm the general bead. The iterator points into the local profile,
    // which must stay alive and unchanged until the list is built.
    const auto bead = profile.glazingBeadElementsByThickness.constFind(glassMm);
    const bool opens = hasOpeningLeaf(construction);
    // Whether there is a mullion is read from the names of the workshop's cuts. If workshopPartsOf
    // names them otherwise, the mullion and its reinforcement turn to "not_applicable" here
    // without any error.
    const bool hasMullion = std::ranges::any_of(
        workshopPartsOf(construction).profiles, [](const DemoCut& cut) { return cut.name.startsWith(u"Импост"_s); });
    return {elementOf(u"frame"_s, u"Рама"_s, profile.frameElement),
        elementOf(u"sash"_s, u"Створка"_s, profile.sashElement, opens),
        elementOf(u"mullion"_s, u"Импост"_s, profile.mullionElement, hasMullion),
        elementOf(u"glazing_bead"_s, u"Штапик"_s,
            bead != profile.glazingBeadElementsByThickness.constEnd() ? *bead : profile.glazingBeadElement),
        elementOf(u"frame_reinforcement"_s, u"Армирование рамы"_s, profile.frameReinforcementElement),
        elementOf(u"sash_reinforcement"_s, u"Армирование створки"_s, profile.sashReinforcementElement, opens),
        elementOf(
            u"mullion_reinforcement"_s, u"Армирование импоста"_s, profile.mullionReinforcementElement, hasMullion),
        elementOf(u"threshold"_s, u"Порог"_s, {}, false)};
}

// Carries neither status, lines nor total, so a member without the right learns nothing but the
// message.
QJsonObject hiddenPrices(const QString& message)
{
    return {{u"access"_s, u"hidden"_s}, {u"message"_s, message}};
}

// A total stands only where nothing is missing.
QJsonObject visiblePrices(const QString& status, const QJsonArray& lines, double total)
{
    // Callers may pass a partial sum or 0 with another status, since it is dropped then. The
    // fingerprint covers the lines, not the total.
    const bool isComplete = status == "complete"_L1;
    return {{u"access"_s, u"visible"_s}, {u"status"_s, status}, {u"currency"_s, u"RUB"_s}, {u"lines"_s, lines},
        {u"total_purchase_price"_s, isComplete ? QJsonValue(total) : QJsonValue()},
        {u"projection_fingerprint"_s, isComplete ? QJsonValue(demoFingerprint(lines)) : QJsonValue()}};
}

// One line for each article of each sash.
QJsonArray hardwareLines(const QJsonObject& preview, const QString& systemCode, const QString& brand)
{
    // The bindings carry article codes only; the names come from the article list of the system,
    // with a general word for an article that is not in it.
    QHash<QString, QString> names;
    for (const QJsonObject& article : demoHardwareArticles(systemCode))
        names.insert(textOf(article, u"article"), textOf(article, u"name"));
    QJsonArray lines;
    for (const QJsonObject& kit : objectsOf(listOf(preview, u"sashes")))
        for (const QJsonObject& part : objectsOf(listOf(kit, u"bindings"))) {
            const QString article = textOf(part, u"resolved_default_article_code");
            // Keys count on across the sashes: two sashes with three bindings each give line-1 to
            // line-6. purchaseOf repeats these keys, which is how a price finds its line, so they
            // must stay unique within the result.
            lines.append(
                QJsonObject{{u"line_key"_s, u"line-%1"_s.arg(lines.size() + 1)}, {u"article"_s, textOrNull(article)},
                    {u"name"_s, names.value(article, u"Комплектующая"_s)}, {u"manufacturer"_s, textOrNull(brand)},
                    {u"component_role"_s, demoHardwareTypeName(textOf(part, u"component_type_code"))},
                    {u"quantity"_s, part["quantity_default"_L1]}, {u"unit"_s, u"шт"_s},
                    {u"sash_index"_s, kit["sash_index"_L1]}, {u"klg_mm"_s, kit["klg_mm"_L1]},
                    {u"kly_mm"_s, kit["kly_mm"_L1]}});
        }
    return lines;
}

QJsonObject purchaseOf(const DemoWorkspaceQuestion& question, const QString& systemId, const QJsonArray& parts)
{
    QHash<QString, double> prices;
    const QJsonObject known =
        demoPriceCoverage(question.catalogs, PricedGoods::hardware, question.productionId, systemId);
    // Only a numeric price enters the table. An article whose price is null is thereby "missing"
    // and not free, whereas a price of 0 counts as priced.
    for (const QJsonObject& article : objectsOf(listOf(known, u"articles")))
        if (article["price_per_unit"_L1].isDouble())
            prices.insert(textOf(article, u"article_code"), numberOf(article, u"price_per_unit"));
    QJsonArray lines;
    double total = 0;
    int priced = 0;
    for (const QJsonObject& part : objectsOf(parts)) {
        const auto price = prices.constFind(textOf(part, u"article"));
        const bool isPriced = price != prices.constEnd();
        // A price of 120 and a quantity of 2 give 240. A line without a price adds 0 to the sum,
        // but its own total is written as null.
        const double sum = isPriced ? *price * numberOf(part, u"quantity") : 0;
        lines.append(
            QJsonObject{{u"line_key"_s, part["line_key"_L1]}, {u"status"_s, isPriced ? u"priced"_s : u"missing"_s},
                {u"unit_purchase_price"_s, isPriced ? QJsonValue(*price) : QJsonValue()},
                {u"line_purchase_total"_s, isPriced ? QJsonValue(sum) : QJsonValue()},
                {u"provenance_code"_s, isPriced ? QJsonValue(u"resolved_hardware_line"_s) : QJsonValue()}});
        total += sum;
        priced += isPriced;
    }
    // The check for 0 comes first, so an empty list gives "missing" and not "complete", although 0
    // equals its size. Of three lines, two priced ones give "partial", three give "complete".
    return visiblePrices(priced == 0 ? u"missing"_s
            : priced == lines.size() ? u"complete"_s
                                     : u"partial"_s,
        lines, total);
}

} // namespace

QString demoGlassWords(const Construction& construction)
{
    // Comes before the labels, so a glass snapshot still stored in a construction that takes no
    // glass is not named.
    if (construction.glassApplicability == ConfigApplicability::notApplicable)
        return u"Без стеклопакета"_s;
    QStringList labels;
    if (construction.glassSnapshot)
        labels << construction.glassSnapshot->label;
    for (const GlassSnapshot& filling : construction.fillingOverrides)
        labels << filling.label;
    // The main glass stays first and each label appears once: one main unit with two overrides of
    // the same label gives a single name. Without any glass the text is empty.
    labels.removeDuplicates();
    return labels.join(u", "_s);
}

QJsonObject workspaceSummary(const DemoWorkspaceQuestion& question)
{
    const Construction& construction = question.workspace.construction;
    return {{u"width_mm"_s, construction.width}, {u"height_mm"_s, construction.height},
        {u"construction_type"_s, constructionTypeCode(construction)},
        {u"split_scheme"_s, openingSummaryWord(construction.rootSection)}, {u"openings"_s, openingsOf(construction)},
        {u"profile"_s, profileSelection(question)}, {u"glass"_s, glassSelection(construction)},
        {u"hardware"_s, hardwareSelectionOf(question)}, {u"finish"_s, finishSelection(construction)},
        {u"selected_elements"_s, elementsOf(construction)}, {u"readiness"_s, question.workspace.readiness},
        {u"issues"_s, question.workspace.issues}};
}

QJsonObject workspaceHardware(const DemoWorkspaceQuestion& question, bool withPrices)
{
    const QJsonObject system = hardwareSystemOf(question), preview = hardwarePreview(question.workspace.construction);
    // Bindings of the preview become lines only if the system was found; the blockers of the
    // preview are reported in either case.
    const QJsonArray lines = system.isEmpty()
        ? QJsonArray()
        : hardwareLines(preview, textOf(system, u"system_code"), textOf(system, u"brand"));
    QJsonArray blockers;
    for (const QJsonObject& blocker : objectsOf(listOf(preview, u"blockers")))
        blockers.append(QJsonObject{{u"code"_s, blocker["code"_L1]}, {u"severity"_s, u"error"_s},
            {u"message"_s, blocker["message"_L1]}, {u"blocking"_s, true}, {u"related_role"_s, u"hardware"_s}});
    // Having no lines outranks blockers: a construction with blockers but without lines is
    // "not_selected", with the blockers still listed beside it.
    const QString status = lines.isEmpty() ? u"not_selected"_s
        : blockers.isEmpty()               ? u"selected_complete"_s
                                           : u"blocked"_s;
    // Starts out hidden and is replaced only for a member who sees purchase prices, so asking for
    // prices does not widen what others get.
    QJsonObject purchase = hiddenPrices(u"Закупочные цены недоступны для вашей роли."_s);
    // Not asking comes before having nothing to price, and purchaseOf is reached only with at
    // least one line.
    if (question.seesPurchasePrices)
        purchase = !withPrices ? visiblePrices(u"not_requested"_s, {}, 0)
            : lines.isEmpty()  ? visiblePrices(u"not_applicable"_s, {}, 0)
                               : purchaseOf(question, textOf(system, u"id"), lines);
    return {{u"status"_s, status}, {u"usable_for_purchase"_s, status == "selected_complete"_L1},
        {u"system"_s, hardwareSelectionOf(question)}, {u"lines"_s, lines}, {u"blockers"_s, blockers},
        {u"purchase"_s, purchase}};
}

// The same costs as those of a position made from it.
QJsonObject workspaceMaterialCosts(const DemoWorkspaceQuestion& question, bool withPrices)
{
    // priceGroup is the key in "purchase_costs", code the name the client gets. They differ for
    // "window_hardware", sent as "hardware", and for "default", sent as "extras". The order of the
    // list is the order of the lines.
    struct Category {
        QString priceGroup, code, label;
    };
    static const QList<Category> categories{{u"profiles"_s, u"profiles"_s, u"Профили"_s},
        {u"reinforcements"_s, u"reinforcements"_s, u"Армирование"_s},
        {u"glass_units"_s, u"glass_units"_s, u"Стеклопакеты"_s}, {u"window_hardware"_s, u"hardware"_s, u"Фурнитура"_s},
        {u"additional_profiles"_s, u"additional_profiles"_s, u"Дополнительные профили"_s},
        {u"decorative_bars"_s, u"decorative_bars"_s, u"Шпросы"_s}, {u"default"_s, u"extras"_s, u"Крепёж"_s}};
    if (!question.seesPurchasePrices)
        return hiddenPrices(u"Себестоимость материалов недоступна для вашей роли."_s);
    if (!withPrices)
        return visiblePrices(u"not_requested"_s, {}, 0);
    // Works on a copy, as the position is completed in place and the question must stay as it is.
    // The costs are read only after that step.
    QJsonObject position = question.workspace.candidate;
    completePosition(question.catalogs, position);
    const QJsonObject costs = objectOf(position, u"purchase_costs");
    QJsonArray lines;
    double total = 0;
    // A group without a cost gets no line, and the total adds up just the lines shown: profiles
    // for 5000 and glass units for 3000 give two lines and 8000.
    for (const Category& category : categories)
        if (const double cost = numberOf(costs, category.priceGroup); cost > 0) {
            lines.append(QJsonObject{{u"category"_s, category.code}, {u"label"_s, category.label},
                {u"status"_s, u"priced"_s}, {u"purchase_total"_s, cost}});
            total += cost;
        }
    return visiblePrices(u"complete"_s, lines, total);
}
