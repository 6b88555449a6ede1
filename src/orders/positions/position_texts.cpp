/*
 * Derives the words for a position from its JSON item and its construction. Stored values come
 * first, and what is missing is worked out from the tree of sections or replaced by a dash, a
 * fallback or a fixed phrase. The tree is walked recursively: leaves are judged by their opening
 * type, and split nodes only pass on what their children give.
 */
#include "orders/positions/position_texts.h"

#include "core/json.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

constexpr std::pair<QLatin1StringView, QStringView> productTypes[] = {
    {"window"_L1, u"Окно"},
    {"door"_L1, u"Дверь"},
    {"balcony_door"_L1, u"Балк. дверь"},
    {"balcony_block"_L1, u"Балк. блок"},
    {"loggia"_L1, u"Лоджия"},
};

int sashCountOf(const SectionNode& node)
{
    if (isLeaf(node))
        return traitsOf(node.openingType).sashCount;
    int count = 0;
    for (const SectionNode& child : node.children)
        count += sashCountOf(child);
    return count;
}

// A leaf with a pair of sashes counts as 2, an office door leaf as 1, any other as 0.
int doorLeavesOf(const SectionNode& node)
{
    if (isLeaf(node))
        return traitsOf(node.openingType).isPair() ? 2 : isOfficeDoorLeaf(node);
    int count = 0;
    for (const SectionNode& child : node.children)
        count += doorLeavesOf(child);
    return count;
}

bool isStacked(const SectionNode& node) // some part stands above another
{
    return !isLeaf(node)
        && (node.splitDirection == SplitDirection::horizontal || std::ranges::any_of(node.children, isStacked));
}

// The snapshot's label wins, then brand and series, then a name or label.
QString profileSystemLabel(const QJsonObject& item, const Construction& construction)
{
    if (construction.profileSnapshot)
        if (const QString label = construction.profileSnapshot->label.trimmed(); !label.isEmpty())
            return label;
    const QJsonObject system = objectOf(item, u"profile_system");
    QStringList name{trimmedTextOf(system, u"brand"), trimmedTextOf(system, u"series")};
    name.removeAll(QString());
    // Adds an entry even if its text is empty, so that first() below has something to read.
    if (name.isEmpty())
        name << textOf(firstOf(system, {"name"_L1, "label"_L1})).trimmed();
    return name.first().isEmpty() ? u"Профиль не выбран"_s : name.join(u' ');
}

} // namespace

// A number after "ОК" goes before one at the start: "2 окна ОК-5" gives 5, while "12б" gives 12.
// Without digits, or with more than a qint64 holds, the conversion fails and there is no number.
std::optional<qint64> positionNumberOf(const QJsonValue& text)
{
    // In Cyrillic or Latin letters: people type either.
    static const QRegularExpression numbered(
        u"(?:ОК|OK)\\s*[-–—]?\\s*(\\d+)"_s, QRegularExpression::CaseInsensitiveOption);
    static const QRegularExpression leading(u"^\\d+"_s);
    const QString written = textOf(text).trimmed();
    QString digits = numbered.match(written).captured(1);
    if (digits.isEmpty())
        digits = leading.match(written).captured();
    bool isNumber = false;
    const qint64 number = digits.toLongLong(&isNumber);
    return isNumber ? std::optional(number) : std::nullopt;
}

QString positionLabelOf(const QJsonObject& item, const QString& fallback)
{
    if (const QString label = trimmedTextOf(item, u"position_label"); !label.isEmpty())
        return label;
    const QString shown = trimmedTextOf(item, u"position_display_label");
    if (shown.isEmpty())
        return fallback;
    // Takes all that follows the first separator: "3 · Кухня · 2" gives "Кухня · 2".
    for (const QChar separator : {u'·', u'•'})
        if (const QString label = shown.section(separator, 1).trimmed(); !label.isEmpty())
            return label;
    // A display label that merely repeats the number is no name.
    return shown == trimmedTextOf(item, u"position_number") ? fallback : shown;
}

QString displayLabelOf(const QString& number, const QString& label)
{
    // With one of them empty, the plain sum is the other one, without a separator.
    return number.isEmpty() || label.isEmpty() ? number + label : number + u" · "_s + label;
}

// Any one of three signs is enough, but the product type "door" needs door hardware beside it.
bool isOfficeDoorItem(const QJsonObject& item, const Construction& construction)
{
    return isDoorConstruction(construction)
        || objectOf(item, u"configuration").value("productMode"_L1) == "office_door"_L1
        || (item.value("product_type"_L1) == "door"_L1 && !construction.doorHardwareComponents.isEmpty());
}

QString productTypeLabel(const QJsonObject& item, const Construction& construction)
{
    // Asked first, or an item of type "door" would be called "Дверь" by the table.
    if (isOfficeDoorItem(item, construction))
        return u"Дверь офисная"_s;
    const QString code = textOf(item, u"product_type");
    for (const auto& [known, word] : productTypes)
        if (known == code)
            return word.toString();
    // An unlisted code is shown as it is.
    return code.isEmpty() ? u"—"_s : code;
}

// The order of the questions matters: an office door is named by its leaves, then any horizontal
// split outweighs the number of sashes.
QString constructionTypeLabel(const QJsonObject& item, const Construction& construction)
{
    if (isOfficeDoorItem(item, construction))
        return doorLeavesOf(construction.rootSection) > 1 ? u"Две створки"_s : u"Одностворчатое"_s;
    if (isStacked(construction.rootSection))
        return u"С фрамугой"_s;
    const int count = sashCountOf(construction.rootSection);
    static const QStringList words{u"Глухое"_s, u"Одностворчатое"_s, u"Две створки"_s, u"Три створки"_s};
    // The number of sashes is the index: 0 is "Глухое", 3 is "Три створки". From 4 on the number
    // is written out, as in "5 створок".
    return count < words.size() ? words[count] : QString::number(count) + u" створок"_s;
}

// A readable preview in the status replaces the summary built here from the construction.
PositionSummary itemSummaryOf(const QJsonObject& item, const Construction& construction)
{
    const QJsonObject status = objectOf(item, u"position_status");
    if (const auto preview = readCommercialPreview(status.value("commercial_preview"_L1)))
        return *preview;
    return buildPositionSummary(construction, construction.glassSnapshot, profileSystemLabel(item, construction));
}

// A block becomes one line, "title: first · second". If its title or its lines are empty, the
// colon goes too.
QStringList summaryLinesOf(const PositionSummary& summary)
{
    QStringList lines{summary.constructionLine};
    for (const auto& block : {summary.glass, summary.hardware}) {
        if (!block)
            continue;
        QStringList parts{block->title, block->lines.join(u" · "_s)};
        parts.removeAll(QString());
        lines << parts.join(u": "_s);
    }
    return lines;
}

QString itemSizesText(const QJsonObject& item)
{
    const QString width = textOf(item, u"width_mm"), height = textOf(item, u"height_mm");
    return width.isEmpty() || height.isEmpty() ? u"—"_s : width + u" × "_s + height + u" мм"_s;
}
