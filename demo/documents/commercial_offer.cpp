/*
 * Puts an order on paper as a commercial offer, and supplies the parts it is built from: the
 * opening with client and dates, and a card for a position. commercialOffer opens the paper, adds
 * a card for each position, then the totals, a warning if a price is unknown, and the conditions.
 * The paper is written downwards, so the order of the calls is the order on the page. Raised
 * prices exist in the printed text alone; the order is read and not changed.
 */
#include "construction/position_summary.h"
#include "core/text.h"
#include "demo/documents/document_design.h"
#include "demo/documents/documents.h"
#include "demo/documents/position_sketch.h"
#include "demo/orders/order_prices.h"

using namespace Qt::StringLiterals;

namespace {

PositionSummary summaryOf(const QJsonObject& item)
{
    // A preview that cannot be read counts as a default summary, so the rest of the document can
    // still be made.
    return readCommercialPreview(objectOf(item, u"position_status").value("commercial_preview"_L1))
        .value_or(PositionSummary());
}

// The words for an assembled position come from its modules.
QList<SummaryBlock> compositionOf(const QJsonObject& position, const QJsonObject& options)
{
    QList<SummaryBlock> sizes, glass, hardware;
    // Blocks with the same title become one, so that the glass of several modules stands under a
    // single heading. The first block with a title fixes its place.
    const auto add = [](QList<SummaryBlock>& blocks, const std::optional<SummaryBlock>& block) {
        if (!block)
            return;
        for (SummaryBlock& known : blocks) {
            if (known.title == block->title) {
                known.lines = dedupeSummaryLines(known.lines + block->lines);
                return;
            }
        }
        blocks.append(*block);
    };
    QList<QJsonObject> items;
    for (const QJsonValue& module : listOf(position, u"modules"))
        items.append(module["item"_L1].toObject());
    // A position without modules becomes its own sole item, so `modules` has an entry for
    // `first()` below.
    const bool isAssembled = !items.isEmpty();
    if (!isAssembled)
        items.append(position);
    QStringList modules;
    for (const QJsonObject& item : std::as_const(items)) {
        const PositionSummary summary = summaryOf(item);
        modules.append(summary.constructionLine);
        add(glass, summary.glass);
        add(hardware, summary.hardware);
    }
    if (isAssembled)
        sizes.append(
            {u"%1 в сборке"_s.arg(russianCountPhrase(items.size(), u"изделие", u"изделия", u"изделий")), modules});
    else
        sizes.append({modules.first(), {}});
    if (boolOf(options, u"show_glass_units", true))
        sizes += glass;
    if (boolOf(options, u"show_hardware", true))
        sizes += hardware;
    if (const QString notes = trimmedTextOf(position, u"notes"); !notes.isEmpty() && isTrue(options, u"show_comments"))
        sizes.append({u"Комментарий"_s, {notes}});
    return sizes;
}

double taxRateOf(const DemoOrder& order)
{
    return numberOf(objectOf(order.terms, u"tax_terms"), u"rate_percent");
}

// The terms of an order may show its client a higher price and a discount that leads back to the real one.
double offerRaiseOf(const DemoOrder& order)
{
    // A discount of 20 percent gives 100 / 80 = 1.25, and 20 percent off 1.25 is 1 again. At 0
    // percent the factor is 1. The percentage must stay below 100.
    return 100 / (100 - numberOf(objectOf(order.terms, u"fake_discount"), u"percent"));
}

// With the tax, as the manager sees it on his screen.
QString moneyOrWords(const QJsonObject& position, QStringView key, const DemoOrder& order)
{
    const std::optional<double> amount = parseNumeric(position.value(key));
    // With 20 percent tax and a shown discount of 20 percent, 1000 prints as 1000 × 1.2 × 1.25 =
    // 1500. A value that is no number prints as words, not as zero.
    return amount ? formatMoney(*amount * (1 + taxRateOf(order) / 100) * offerRaiseOf(order)) : u"уточняется"_s;
}

// From the sum of the positions to what the client pays, which is the last line.
DemoFigures totalLines(const DemoOrder& order)
{
    DemoFigures lines;
    const auto add = [&](const QString& label, double amount) { lines.emplaceBack(label, formatMoney(amount)); };
    const DemoTotals totals = totalsOf(order);
    const double raise = offerRaiseOf(order);
    // Take a final price of 900, a discount of 300 of which 100 is the customer's own, and a raise
    // of 1.25. Here `price` is 1000; the lines then read 1500, less 250, 1250, less 250, 1000,
    // less 100, and 900. Each step starts where the last one ended, so one line cannot be changed
    // alone.
    const double price = totals.price() + totals.customerDiscount; // before what only this client gets
    if (const double discount = totals.discount - totals.customerDiscount; discount > 0) {
        add(russianCountPhrase(totals.positions, u"позиция", u"позиции", u"позиций"), (price + discount) * raise);
        add(u"Скидка"_s, -discount * raise);
    }
    if (raise > 1) {
        add(u"Цена до скидки"_s, price * raise);
        add(u"Скидка %1%"_s.arg(formatNumber(100 - 100 / raise, 0, 2)), price - price * raise);
    }
    if (totals.customerDiscount > 0) {
        add(u"Цена до персональной скидки"_s, price);
        add(u"Персональная скидка %1%"_s.arg(formatNumber(order.customerDiscount, 0, 2)), -totals.customerDiscount);
    }
    // Names a part that the price already contains, so it does not count in the sum of the lines.
    if (totals.taxPercent > 0)
        add(textOf(objectOf(order.terms, u"tax_terms"), u"label") + u" в составе цены"_s,
            totals.price() - totals.subtotal);
    add(u"Итого"_s, totals.price());
    return lines;
}

} // namespace

QString nameOfPosition(const QJsonObject& position)
{
    return position.contains("modules"_L1) ? textOf(position, u"name") : summaryOf(position).title;
}

DemoPaperCard cardOf(const QJsonObject& position, const QJsonObject& options)
{
    DemoPaperCard card{
        .title = textOf(position, u"position_display_label") + u" — "_s + nameOfPosition(position),
        .blocks = compositionOf(position, options),
    };
    // The paper calls this later, when it draws the card, so the function keeps its own copy of
    // the position.
    if (boolOf(options, u"show_drawing", true))
        card.sketch = [position](QPainter& painter, QSizeF box) { paintPosition(painter, box, position); };
    return card;
}

DemoPaper beginDocument(const DemoPrintedOrder& printed, const QString& title, const QJsonObject& options)
{
    const DemoOrder& order = printed.order;
    const DemoOffer* offer = printed.offer;
    const QString number =
        offer ? u"%1, версия %2"_s.arg(order.displayNumber()).arg(offer->version) : order.displayNumber();
    DemoPaper paper(paperDesignOf(printed.design), title + u" № "_s + number);
    // The header draws from the top of the page, so it has to come before the heading.
    if (boolOf(options, u"show_header", true))
        paper.header();
    paper.heading(title + u" № "_s + number,
        offer ? u"от %1, действительно до %2"_s.arg(formatDate(offer->issuedAt), formatDate(offer->validUntil))
              : u"от "_s + formatDate(QDateTime::currentDateTime()));
    paper.facts({{u"Клиент"_s, printed.client.name}, {u"Телефон"_s, printed.client.phone},
        {u"Адрес объекта"_s, order.address}, {u"Ваш менеджер"_s, printed.managerName}});
    return paper;
}

double customerDiscountIn(const QJsonObject& options)
{
    // A percentage left in the options counts for nothing while its switch is off.
    return isTrue(options, u"customer_discount_enabled") ? numberOf(options, u"customer_discount_percent") : 0;
}

DemoDocument commercialOffer(const DemoPrintedOrder& printed, const QJsonObject& options)
{
    DemoPaper paper = beginDocument(printed, u"Коммерческое предложение"_s, options);
    const bool isOnePerPage = isTrue(options, u"page_break_per_position");
    DemoFigures totals;
    if (boolOf(options, u"show_total_price", true))
        totals = totalLines(printed.order);
    // A text given in the options goes before the one kept with the offer; with neither, the
    // conditions are left out.
    QString footer = trimmedTextOf(options, u"footer_text");
    if (footer.isEmpty() && printed.offer)
        footer = printed.offer->footerText;
    constexpr double beginningOfText = 70;
    bool isFirst = true;
    bool isIncomplete = false;
    const QList<QJsonObject> positions = positionsOf(printed.order);
    for (const QJsonObject& position : positions) {
        DemoPaperCard card = cardOf(position, options);
        card.isLarge = isOnePerPage;
        // The last card reserves room for the totals and the start of the conditions, so that they
        // do not land on a page without a position. Three total lines and a footer ask for 70 + 70
        // = 140. Addresses can be compared because `position` refers into `positions`.
        if (&position == &positions.last())
            card.roomBelow = DemoPaper::heightOfTotals(totals.size()) + (footer.isEmpty() ? 0 : beginningOfText);
        card.figures = {{u"Количество"_s, u"%1 шт."_s.arg(integerOf(position, u"quantity", 1))}};
        if (boolOf(options, u"show_position_prices", true))
            card.figures += {{u"Цена за штуку"_s, moneyOrWords(position, u"unit_price", printed.order)},
                {u"Сумма"_s, moneyOrWords(position, u"total_price", printed.order)}};
        // The first card stays below the heading; breaks come before the second and later ones.
        if (isOnePerPage && !std::exchange(isFirst, false))
            paper.pageBreak();
        paper.card(card);
        isIncomplete = isIncomplete || !parseNumeric(position.value("unit_price"_L1));
    }
    paper.totals(totals);
    if (isIncomplete)
        paper.warning(u"Цена отдельных позиций уточняется: в итог они не вошли."_s);
    if (!footer.isEmpty()) {
        paper.section(u"Условия"_s);
        paper.text(footer);
    }
    const QString version = printed.offer ? u" v%1"_s.arg(printed.offer->version) : QString();
    return {u"КП %1%2"_s.arg(printed.order.displayNumber()).arg(version), paper.finish()};
}
