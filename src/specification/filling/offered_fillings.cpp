#include "specification/filling/offered_fillings.h"

#include "construction/filling/filling_rules.h"
#include "construction/profiles/chosen_profiles.h"
#include "construction/profiles/element_lists.h"
#include "core/text.h"

#include <QSet>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

FillingFeatures featureOf(const QString& tag)
{
    static const QHash<QString, FillingFeature> words{
        {normalizeStatusWord(u"Энергосберегающий"), FillingFeature::energy},
        {normalizeStatusWord(u"Мультифункциональный"), FillingFeature::multifunctional},
        {normalizeStatusWord(u"Триплекс"), FillingFeature::triplex},
        {normalizeStatusWord(u"Закалённое"), FillingFeature::tempered},
        {normalizeStatusWord(u"Армированное"), FillingFeature::reinforced},
    };
    const auto word = words.find(normalizeStatusWord(tag));
    return word == words.end() ? FillingFeatures() : *word;
}

// Thousands of fillings share a few tags.
FillingFeatures featuresOf(const QStringList& tags)
{
    static QHash<QString, FillingFeatures> known;
    constexpr qsizetype mostKnown = 1000;
    FillingFeatures features;
    for (const QString& tag : tags) {
        auto found = known.constFind(tag);
        if (found == known.constEnd()) {
            if (known.size() >= mostKnown)
                known.clear();
            found = known.insert(tag, featureOf(tag));
        }
        features |= *found;
    }
    return features;
}

// Null while nobody knows which beads there are.
const QList<ProfileCatalogElement>* knownElements(const PositionFacts& facts)
{
    return facts.production.elementsOf(profileSystemIdOf(facts.construction()));
}

// The filling that stands among the offered ones only because this position has it.
QString savedBeyondOffer(const PositionFacts& facts)
{
    const auto& glass = facts.construction().glassSnapshot;
    if (!facts.host.isExisting || !glass)
        return {};
    const auto* elements = knownElements(facts);
    const bool isUsual =
        facts.production.glassType(glass->id) && (!elements || hasBeadForGlass(glass->thicknessMm, *elements));
    return isUsual ? QString() : glass->id;
}

} // namespace

OfferedFilling::OfferedFilling(ConstructorCatalogItem filling)
    : item(std::move(filling)), label(fillingOptionLabel(item)), labelKey(label.toLower()),
      supplierKey(item.supplierName.toLower()), searchKey(searchKeyOf(label + u'\n' + item.formula)),
      features(featuresOf(item.featureTags))
{
}

QString fillingOptionLabel(const ConstructorCatalogItem& filling)
{
    return filling.disabledInProduction ? filling.name + u" — выключен в производстве"_s : filling.name;
}

const OfferedFilling* fillingWithId(const OfferedFillings& fillings, const QString& id)
{
    const auto found = std::ranges::find_if(fillings, [&id](const OfferedFilling& it) { return it.item.id == id; });
    return id.isEmpty() || found == fillings.end() ? nullptr : &*found;
}

QString formerFillingLabel(const GlassSnapshot& chosen, const OfferedFillings& fillings)
{
    const OfferedFilling* known = fillingWithId(fillings, chosen.id);
    if (!known || !isNonBlank(chosen.formula)) // older positions only name their filling
        return {};
    const ConstructorCatalogItem& now = known->item;
    const bool isSameThickness = !chosen.thicknessMm || !now.thicknessMm || chosen.thicknessMm == now.thicknessMm;
    return chosen.formula.trimmed() == glassSnapshotOf(now).formula.trimmed() && isSameThickness
        ? QString()
        : fillingFromSnapshot(chosen).name + u" — изменён в справочнике"_s;
}

QList<ConstructorCatalogItem> offeredFillingChoices(const PositionFacts& facts)
{
    const Construction& construction = facts.construction();
    const QList<ConstructorCatalogItem> all =
        availableGlassTypes(facts.production, construction, facts.host.isExisting);
    const auto* elements = knownElements(facts);
    const auto beads =
        elements ? elementsWithRole(*elements, ProfileSystemElementRole::glazingBead) : QList<ProfileCatalogElement>();
    if (beads.isEmpty())
        return all;
    QSet<int> held; // thicknesses, mm
    for (const ProfileCatalogElement& bead : beads)
        for (const int thicknessMm : supportedFillingThicknesses(bead))
            held.insert(thicknessMm);
    const QString savedId = isSavedGlassChoice(construction, facts.opened ? &*facts.opened : nullptr)
        ? construction.glassSnapshot->id
        : QString();
    QList<ConstructorCatalogItem> fitting;
    fitting.reserve(all.size());
    for (const ConstructorCatalogItem& filling : all)
        if (filling.thicknessMm && held.contains(*filling.thicknessMm))
            fitting.append(filling);
        else if (!savedId.isEmpty() && filling.id == savedId)
            fitting.prepend(filling);
    return fitting;
}

const OfferedFillings& FillingOffer::update(const PositionFacts& facts)
{
    const QList<ConstructorCatalogItem>& catalog = facts.production.catalogs.glassTypes;
    const QList<ProfileCatalogElement>& elements = facts.production.elements.shown();
    const QString saved = savedBeyondOffer(facts);
    const bool isSame = catalog.isSharedWith(catalog_) && elements.isSharedWith(elements_)
        && bool(knownElements(facts)) == areBeadsKnown_ && saved == beyondCatalog_;
    if (isSame)
        return fillings_;
    catalog_ = catalog;
    elements_ = elements;
    areBeadsKnown_ = knownElements(facts);
    beyondCatalog_ = saved;
    fillings_.clear();
    QList<ConstructorCatalogItem> offered = offeredFillingChoices(facts);
    fillings_.reserve(offered.size());
    if (offered.isSharedWith(catalog_)) {
        for (const ConstructorCatalogItem& filling : std::as_const(offered))
            fillings_.emplace_back(filling);
    } else { // the list was made for this: thousands of texts are taken over, not copied once more
        for (ConstructorCatalogItem& filling : offered)
            fillings_.emplace_back(std::move(filling));
    }
    return fillings_;
}
