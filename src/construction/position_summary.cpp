#include "construction/position_summary.h"

#include "construction/filling/glass_summary.h"
#include "construction/hardware/hardware_summary.h"
#include "construction/profiles/lamination_view_label.h"
#include "core/strict_json.h"

#include <cmath>

using namespace Qt::StringLiterals;

namespace {

std::optional<SummaryBlock> readBlock(const QJsonObject& json)
{
    const SummaryBlock block{trimmedTextOf(json, u"title"), textsOf(listOf(json, u"lines"))};
    return block.title.isEmpty() && block.lines.isEmpty() ? std::nullopt : std::optional(block);
}

struct LeafCount {
    int leaves = 0;
    int sashes = 0; // a shtulp leaf has two
    bool isStacked = false; // some part stands above another

    void add(const SectionNode& node)
    {
        if (isLeaf(node)) {
            ++leaves;
            sashes += traitsOf(node.openingType).sashCount;
        } else if (node.splitDirection == SplitDirection::horizontal) {
            isStacked = true;
        }
        for (const SectionNode& child : node.children)
            add(child);
    }
};

QString sectionCountWords(int count)
{
    static const QStringList words{
        u"две секции"_s, u"три секции"_s, u"четыре секции"_s, u"пять секций"_s, u"шесть секций"_s};
    return count >= 2 && count <= 6 ? words[count - 2] : u"%1 секций"_s.arg(count);
}

QString joinedWords(QStringList words, const QString& separator)
{
    words.removeAll(QString());
    return words.join(separator);
}

} // namespace

std::optional<PositionSummary> readCommercialPreview(const QJsonValue& value)
{
    const QJsonObject json = value.toObject();
    const PositionSummary summary{
        .title = trimmedTextOf(json, u"title"),
        .constructionLine = textOf(valueOf(json, u"construction_line", u"constructionLine")).trimmed(),
        .glass = readBlock(objectOf(json, u"glass")),
        .hardware = readBlock(objectOf(json, u"hardware")),
    };
    return summary.title.isEmpty() || summary.constructionLine.isEmpty() ? std::nullopt : std::optional(summary);
}

PositionSummary buildPositionSummary(
    const Construction& construction, const std::optional<GlassSnapshot>& glass, const QString& profileName)
{
    QString profile = profileName.trimmed();
    if (profile.isEmpty() && construction.profileSnapshot)
        profile = construction.profileSnapshot->label.trimmed();
    const QString kind = isDoorConstruction(construction) ? u"Дверь"_s : u"Окно"_s;
    return {
        .title = joinedWords({joinedWords({kind, profile}, u" "_s), laminationWords(construction)}, u", "_s),
        .constructionLine = u"%1 %2×%3 мм"_s.arg(openingSummaryWord(construction.rootSection))
                                .arg(std::llround(construction.width))
                                .arg(std::llround(construction.height)),
        .glass = glassUnitSummary(construction, glass),
        .hardware = windowHardwareSummary(construction),
    };
}

QString openingSummaryWord(const SectionNode& root)
{
    LeafCount count;
    count.add(root);
    if (count.sashes == 0)
        return count.leaves == 1 ? u"Глухое"_s : u"Глухое, "_s + sectionCountWords(count.leaves);
    if (count.isStacked || count.sashes > 3)
        return u"С фрамугой"_s;
    return count.sashes == 1 ? u"Одностворчатое"_s : count.sashes == 2 ? u"Двустворчатое"_s : u"Трёхстворчатое"_s;
}

static QString sideWords(LaminationType side)
{
    static const QHash<LaminationType, QString> sides{{LaminationType::outside, u"снаружи"_s},
        {LaminationType::inside, u"внутри"_s}, {LaminationType::both, u"две стороны"_s}};
    return sides.value(side);
}

QString laminationWords(const Construction& construction)
{
    const bool isPlain =
        construction.lamination == LaminationColor::none || construction.lamination == LaminationColor::white;
    if (isPlain && construction.laminationType == LaminationType::none)
        return {};
    static const QHash<LaminationColor, QString> colors{{LaminationColor::anthracite, u"антрацит"_s},
        {LaminationColor::goldenOak, u"золотой дуб"_s}, {LaminationColor::mahogany, u"махагон"_s},
        {LaminationColor::white, u"белый"_s}};
    return joinedWords({colors.value(construction.lamination), sideWords(construction.laminationType)}, u", "_s);
}

QString colorWords(const Construction& construction)
{
    if (const std::optional<ProfileFinish>& finish = construction.profileFinish)
        return joinedWords({finishColorName(*finish), sideWords(finish->side)}, u", "_s);
    const QString words = laminationWords(construction);
    return words.isEmpty() ? u"белый"_s : words;
}
