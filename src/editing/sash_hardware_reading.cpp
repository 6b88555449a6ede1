#include "editing/sash_hardware_reading.h"

#include "core/json.h"
#include "core/numbers.h"
#include "editing/sashes.h"

#include <QRegularExpression>

#include <functional>
#include <set>

using namespace Qt::StringLiterals;

namespace {

QString lowerText(const QJsonObject& json, QStringView key)
{
    return textOf(json, key).toLower();
}

bool containsAny(const QStringList& texts, std::initializer_list<QLatin1StringView> words)
{
    return std::ranges::any_of(texts, [&](const QString& text) {
        return std::ranges::any_of(words, [&](QLatin1StringView word) { return text.contains(word); });
    });
}

// A part of a sash's hardware: its codes name what it is, where it sits and what it carries.
struct Binding {
    QJsonObject json;
    QString type = lowerText(json, u"component_type_code");
    QString family = lowerText(json, u"component_family_code");
    QString article = lowerText(json, u"resolved_default_article_code");

    bool mentions(std::initializer_list<QLatin1StringView> words) const
    {
        return containsAny({type, family, article}, words);
    }

    bool isDefault(const QJsonObject& candidate) const
    {
        const QString code = trimmedTextOf(json, u"resolved_default_article_code");
        return !code.isEmpty() && trimmedTextOf(candidate, u"article_code") == code;
    }

    QJsonObject selectedCandidate() const
    {
        const QList<QJsonObject> candidates = objectsOf(listOf(json, u"candidates"));
        for (const QJsonObject& candidate : candidates)
            if (isTrue(candidate, u"default_selected"))
                return candidate;
        for (const QJsonObject& candidate : candidates)
            if (isDefault(candidate))
                return candidate;
        return {};
    }

    int quantity() const
    {
        if (containsAny({type, family}, {"strike"_L1})) // on the frame
            return 0;
        const double count = std::max(0, integerOf(json, u"quantity_default"));
        return wholeNumber(count * std::max(0, integerOf(selectedCandidate(), u"kp_count")));
    }
};

struct PreviewSash {
    QJsonObject json;
    QString label;
    QList<Binding> bindings = {};
    QStringList packages = {lowerText(json, u"package_family_code"), lowerText(json, u"package_group_code")};

    bool isPassive() const { return containsAny(packages, {"shtulp_passive"_L1, "passive_shtulp"_L1}); }
    bool tilts() const { return textOf(json, u"opening_type") == "tilt"_L1; }
    bool hasPart(std::initializer_list<QLatin1StringView> words) const
    {
        return std::ranges::any_of(bindings, [&](const Binding& binding) { return binding.mentions(words); });
    }
};

using Sashes = QList<PreviewSash>;

Sashes sashesOf(const Construction& construction, const QJsonObject& preview)
{
    const QStringList labels = sashLabelsByIndex(construction.rootSection);
    Sashes sashes;
    for (const QJsonObject& json : objectsOf(listOf(preview, u"sashes"))) {
        const QString label = labels.value(integerOf(json, u"sash_index", -1));
        if (label.isEmpty())
            continue;
        PreviewSash sash{json, label};
        for (const QJsonObject& binding : objectsOf(listOf(json, u"bindings")))
            sash.bindings.append(Binding{binding});
        sashes.append(sash);
    }
    return sashes;
}

QSet<QString> sashesWith(const Sashes& sashes, const std::function<bool(const PreviewSash&)>& isWanted)
{
    QSet<QString> labels;
    for (const PreviewSash& sash : sashes)
        if (!sash.isPassive() && isWanted(sash))
            labels.insert(sash.label);
    return labels;
}

// Where the server names no sash for an option, those that can have it are taken.
QSet<QString> sashesThatOpen(const Construction& construction, const QStringList& openingTypes)
{
    const QStringList labels = sashLabelsByIndex(construction.rootSection);
    QSet<QString> chosen;
    for (const QJsonObject& sash : sashDescriptors(construction, {}))
        if (openingTypes.contains(textOf(sash, u"opening_type")))
            chosen.insert(labels.value(integerOf(sash, u"sash_index")));
    return chosen;
}

QMap<int, double> handleHeights(const QJsonObject& preview)
{
    QMap<int, double> heights;
    for (const QJsonObject& sash : objectsOf(listOf(preview, u"sashes"))) {
        const auto index = parseInteger(sash.value("sash_index"_L1));
        const auto height = parseNumeric(firstOf(sash, {"handle_bottom_offset_mm"_L1, "handle_height_mm"_L1}));
        if (index && height.value_or(0) > 0)
            heights.insert(wholeNumber(double(*index)), *height);
    }
    return heights;
}

int& countAt(BindingPlacementCounts& counts, const PreviewSash& sash, const Binding& binding, bool isMaco)
{
    const QString place = textOf(binding.json, u"placement");
    if (isMaco && sash.tilts() && containsAny({binding.type, binding.family}, {"corner_transfer"_L1}))
        return counts.upperSide;
    if (place == "top"_L1 || place == "upper"_L1)
        return counts.top;
    if (place == "bottom"_L1 || place == "lower"_L1)
        return counts.bottom;
    if (place == "rear"_L1)
        return counts.rear;
    if (place == "vertical"_L1)
        return counts.vertical;
    return place == "upper_side"_L1 || place == "top_corner_side"_L1 ? counts.upperSide : counts.side;
}

BindingPlacementCounts placementsOf(const PreviewSash& sash, bool isMaco)
{
    BindingPlacementCounts counts;
    for (const Binding& binding : sash.bindings) {
        int& count = countAt(counts, sash, binding, isMaco);
        count = wholeNumber(double(count) + binding.quantity());
    }
    return counts;
}

// The weights in kg that a code such as "hinge_upper_130kg" or a value names.
void addWeights(std::set<int>& weights, const QString& text)
{
    static const QRegularExpression written(u"(\\d{2,3})\\s*kg"_s);
    for (auto matches = written.globalMatch(text); matches.hasNext();)
        weights.insert(matches.next().captured(1).toInt());
}

void addWeight(std::set<int>& weights, const QJsonValue& value)
{
    addWeights(weights, textOf(value).toLower());
    if (const auto number = parseNumeric(value); number.value_or(0) > 0)
        weights.insert(wholeNumber(std::round(*number)));
}

bool isHingeAt(const Binding& binding, QLatin1StringView place)
{
    const bool isScissors = containsAny({binding.family, binding.article}, {"scissors"_L1});
    if (binding.type != "hinge"_L1 && !isScissors && !containsAny({binding.family, binding.article}, {"hinge"_L1}))
        return false;
    return lowerText(binding.json, u"placement") == place || binding.mentions({place})
        || (place == "upper"_L1 && isScissors);
}

QString hingeLimit(const PreviewSash& sash, QLatin1StringView place)
{
    std::set<int> weights;
    for (const Binding& binding : sash.bindings) {
        if (!isHingeAt(binding, place))
            continue;
        addWeights(weights, binding.family);
        addWeights(weights, binding.article);
        for (const QJsonObject& candidate : objectsOf(listOf(binding.json, u"candidates"))) {
            if (!isTrue(candidate, u"default_selected") && !binding.isDefault(candidate))
                continue;
            addWeight(weights, candidate.value("max_sash_weight_kg"_L1));
            break;
        }
    }
    if (place == "upper"_L1)
        addWeight(weights, sash.json.value("max_sash_weight_kg"_L1));
    return weights.empty() ? QString() : QString::number(*weights.rbegin()) + u"кг"_s;
}

// Only a kit that is complete says what holds a sash.
void readKit(SashHardware& hardware, const Sashes& sashes, const HardwareSelection& selection)
{
    if (selection.antiBurglary)
        hardware.securitySashes = sashesWith(sashes, [](const PreviewSash& sash) {
            return containsAny(sash.packages + QStringList{lowerText(sash.json, u"security_mode")},
                {"anti_burglary"_L1, "security"_L1});
        });
    if (selection.mishandlingDevice)
        hardware.mishandlingDeviceSashes =
            sashesWith(sashes, [](const PreviewSash& sash) { return sash.hasPart({"mishandling"_L1}); });
    hardware.additionalScissorsSashes =
        sashesWith(sashes, [](const PreviewSash& sash) { return sash.hasPart({"additional_scissors"_L1}); });
    for (const PreviewSash& sash : sashes) {
        const BindingPlacementCounts placements = placementsOf(sash, isMacoSelection(selection));
        if (placements != BindingPlacementCounts())
            hardware.bindingPlacementsBySash.insert(sash.label, placements);
        if (const QString limit = hingeLimit(sash, "upper"_L1); !limit.isEmpty() && !sash.tilts())
            hardware.upperHingeLimitBySash.insert(sash.label, limit);
        if (const QString limit = hingeLimit(sash, sash.tilts() ? "upper"_L1 : "lower"_L1); !limit.isEmpty())
            hardware.lowerHingeLimitBySash.insert(sash.label, limit);
    }
}

// Marks of options that hold as soon as they are chosen.
void readOptions(
    SashHardware& hardware, const Construction& construction, const Sashes& sashes, const HardwareSelection& selection)
{
    if (selection.adjustableTiltHinge)
        hardware.adjustableTiltHingeSashes = sashesWith(sashes, [](const PreviewSash& sash) {
            return std::ranges::any_of(sash.bindings, [](const Binding& binding) {
                return binding.family == "52321"_L1 || binding.article == "52321"_L1
                    || containsAny({binding.family, binding.article}, {"tilt_turn_hinge_adjustable"_L1});
            });
        });
    if (selection.microvent) {
        hardware.microventSashes = sashesWith(sashes, [](const PreviewSash& sash) {
            return textOf(sash.json, u"special_mode") == "microvent"_L1 || containsAny(sash.packages, {"microvent"_L1})
                || sash.hasPart({"microvent"_L1});
        });
        if (hardware.microventSashes.isEmpty())
            hardware.microventSashes = sashesThatOpen(construction, {u"turn_tilt"_s});
    }
    if (effectiveHiddenHinges(selection)) {
        hardware.hiddenHingeSashes = sashesWith(sashes, [](const PreviewSash& sash) {
            const auto words = {"hidden_hinge"_L1, "hidden_lower_hinge"_L1, "hidden_turn"_L1, "multi_power"_L1};
            return containsAny(sash.packages, words) || sash.hasPart(words);
        });
        if (hardware.hiddenHingeSashes.isEmpty())
            hardware.hiddenHingeSashes = sashesThatOpen(construction, {u"turn"_s, u"tilt"_s, u"turn_tilt"_s});
    }
}

} // namespace

SashHardware deriveHardwarePreviewState(
    const Construction& construction, const QJsonObject& preview, HardwareOffer offer)
{
    // A position that nobody has touched may still hold options that no longer go together.
    offer.sashes = sashDescriptors(construction, {.hardware = {.value = preview, .isCurrent = true}});
    const HardwareSelection selection = shownHardwareSelection(construction, offer);
    SashHardware hardware{.shtulpPassiveStrategy = selection.shtulpPassiveStrategy};
    const QString status = textOf(preview, u"status");
    if (hardwareSelectionMode(construction) != HardwareSelectionMode::accado)
        return hardware;
    hardware.handleHeightsBySash = handleHeights(preview);
    const Sashes sashes = sashesOf(construction, preview);
    if (status != "not_applicable"_L1 && !sashes.isEmpty())
        readOptions(hardware, construction, sashes, selection);
    if (status == "ready"_L1)
        readKit(hardware, sashes, selection);
    return hardware;
}
