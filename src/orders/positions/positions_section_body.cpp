/*
 * Shows the positions as a flat list of lines: singles, assemblies, the modules of expanded
 * assemblies, and a footer. refresh() reads the entries, rebuilds lines_ and hands LazyRows the
 * keys along with functions that make and refresh a row. Making a row chooses its type and
 * connects its signals; refreshing fills it with data. Index and key tie a row to its line, so
 * lines_ and the keys must be replaced together. Table rows also share columns_, worked out from
 * all the drawings.
 */
#include "orders/positions/positions_section_body.h"

#include "core/numbers.h"
#include "orders/open_order/order_page_state.h"
#include "orders/positions/position_operations.h"
#include "orders/positions/position_row.h"
#include "orders/positions/position_sizes.h"
#include "orders/prices/position_price_dialogs.h"
#include "orders/prices/position_price_display.h"
#include "ui/controls/button.h"
#include "ui/fields/quantity_stepper.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

#include <QScrollBar>
#include <QWheelEvent>

using namespace Qt::StringLiterals;

namespace {

constexpr int pagePadding = 16;

LazyRowsOptions rowsOptions(PositionsSectionBody::Look look)
{
    const bool isTable = look == PositionsSectionBody::Look::table;
    return {.mostWidth = QWIDGETSIZE_MAX,
        .padding = {pagePadding, 8, pagePadding, 16},
        .gap = isTable ? 0 : 4,
        .usualHeight = isTable ? 112 : 190};
}

class AiCheckFooter : public QWidget {
public:
    explicit AiCheckFooter(Notices& notices)
    {
        auto* row = rowIn(this, 0, {0, 10, 0, 0});
        auto* check = new Button({.text = u"AI проверка"_s, .icon = u"auto_awesome"_s, .kind = ButtonKind::text});
        setHint(check, u"Проверить заказ с помощью ИИ"_s);
        row->addStretch(1);
        row->addWidget(check);
        connect(check, &Button::clicked, this,
            [&notices] { notices.tell(u"AI-проверка заказа находится в разработке"_s); });
    }
};

} // namespace

PositionsSectionBody::PositionsSectionBody(
    Look look, OrderPageState& state, PositionOperations& actions, QWidget* parent)
    : LazyRows(rowsOptions(look), parent), look_(look), state_(state), actions_(actions), shown_(state)
{
    // Cards have neither head nor menu beside them, so head_ may be used in the table look only.
    if (look == Look::cards)
        return;
    setHeader(head_ = new PositionsTableHead, Header::staysInSight);
    offerMenu<bool>( // beside the table
        *this, this, nullptr,
        [this] {
            const MenuEntry<bool> add{true, {.text = u"Добавить позицию"_s, .icon = u"add"_s}};
            // An empty list while the state takes no changes, so there is nothing to offer.
            return state_.takesChanges() ? QList{add} : QList<MenuEntry<bool>>();
        },
        [this](bool) { state_.addOrderPosition(); });
}

void PositionsSectionBody::refresh()
{
    // Comes first, since the lines are made from the entries read here.
    shown_.read();
    makeLines();
    RowSource source;
    for (const Line& line : std::as_const(lines_))
        source.keys << line.key;
    // Both functions look into lines_ when they are called, not now. refreshRow() needs the
    // element itself, for it compares addresses.
    source.make = [this](qsizetype index) { return makeRow(lines_[index]); };
    source.refresh = [this](QWidget* row, qsizetype index) { refreshRow(row, lines_[index]); };
    show(source);
}

void PositionsSectionBody::refreshQuantity(const QString& itemId)
{
    for (const Line& line : std::as_const(lines_)) {
        // The line of an assembly or a module carries the id of the whole assembly, which tells
        // nothing about the item inside. So all of them are refreshed, and single positions only
        // on a match.
        const bool isConcerned = line.kind == Kind::position ? line.entry.id == itemId : line.kind != Kind::footer;
        // Rows not built yet have no widget and are passed over.
        if (QWidget* built = isConcerned ? row(line.key) : nullptr)
            refreshRow(built, line);
    }
}

void PositionsSectionBody::bringIntoSight(const QString& positionId)
{
    // The key of a single position or an assembly is its id, so modules, with keys like "id/1",
    // are not found by it. The index of the line is that of the row.
    const auto line = std::ranges::find(lines_, positionId, &Line::key);
    if (line == lines_.end())
        return;
    rowInSight(line - lines_.begin());
    rowInSight(line - lines_.begin()); // rows on the way there are built now, and may have another height
}

// In a low window the page scrolls, too: first until the positions have its whole height, then they scroll themselves.
void PositionsSectionBody::wheelEvent(QWheelEvent* event)
{
    const QWidget* section = parentWidget();
    const QScrollArea* page = nullptr;
    // The nearest scroll area around the section. Being an ancestor, it may be given to mapTo()
    // below.
    for (const QWidget* around = section; around && !page; around = around->parentWidget())
        page = qobject_cast<const QScrollArea*>(around);
    const bool doesPageScroll = page && page->verticalScrollBar()->maximum() > 0;
    const int offset = doesPageScroll ? section->mapTo(page, QPoint()).y() : 0;
    const int turn = event->angleDelta().y();
    // The offset is the top of the section as seen from the page. At 120, turning down goes to the
    // page, which scrolls until the offset is 0; from then on the rows scroll. Turning up goes to
    // the page while the section's top lies above its edge. An ignored wheel event passes on to
    // the parent.
    if ((turn < 0 && offset > 0) || (turn > 0 && offset < 0))
        event->ignore();
    else
        LazyRows::wheelEvent(event);
}

void PositionsSectionBody::makeLines()
{
    lines_.clear();
    for (const PositionListEntry& entry : shown_.entries()) {
        // An entry without an id gets its index for a key, such as "№2" for the third line, so
        // that such entries do not share an empty one.
        const QString id = entry.id.isEmpty() ? u"№"_s + QString::number(lines_.size()) : entry.id;
        lines_.append({.kind = entry.isAssembly() ? Kind::assembly : Kind::position, .key = id, .entry = entry});
        // Cards show an assembly as one card, so module lines exist in the table only.
        if (look_ == Look::cards || !state_.isAssemblyExpanded(entry.id))
            continue;
        int place = 0;
        for (const QJsonObject& module : objectsOf(listOf(entry.group, u"modules"))) {
            // Takes the end of the entry away from the line before, be it the assembly or its
            // previous module. Thus the last module alone closes the entry.
            lines_.last().endsEntry = false;
            lines_.append({.kind = Kind::module,
                .key = u"%1/%2"_s.arg(id).arg(++place),
                .entry = {.id = entry.id, .item = objectOf(module, u"item"), .displayNumber = entry.displayNumber},
                .module = module});
        }
    }
    if (look_ == Look::table)
        tableThumbnailLayout();
    // Added after the thumbnails are laid out, because the footer has no drawing to be measured.
    lines_.append({.kind = Kind::footer, .key = u"footer"_s});
}

// The sizes run parallel to lines_: first all are gathered for the common scale, then each line
// gets its pixels. A window of 1300 × 1400 mm at the usual scale is 97 pixels wide, 93 for the
// drawing and 2 for each edge.
void PositionsSectionBody::tableThumbnailLayout()
{
    QList<QSizeF> sizes;
    for (const Line& line : std::as_const(lines_))
        sizes << (line.kind == Kind::assembly ? itemSizeOrDefault(line.entry.group)
                                              : drawnSizeMm(line.entry.item, shown_.constructions()));
    const double scale = tableScale(sizes);
    // Starts from the default widths, so that the column narrows again when a wide position is
    // gone.
    columns_ = {};
    for (qsizetype i = 0; i < lines_.size(); ++i) {
        lines_[i].picture = sizeInTable(sizes[i], scale);
        columns_.picture = std::max(columns_.picture, lines_[i].picture.width() + PositionColumns::pictureGap);
    }
    head_->setColumns(columns_);
    setLeastWidth(columns_.leastWidth());
}

// The type of the row follows from kind and look. refreshRow() casts by the same two, so a change
// here needs one there.
QWidget* PositionsSectionBody::makeRow(const Line& line)
{
    switch (line.kind) {
    case Kind::assembly:
        return makeAssembly(line.entry.id);
    case Kind::module:
        return makeModule(line);
    case Kind::footer:
        return new AiCheckFooter(state_.notices());
    case Kind::position:
        break;
    }
    return look_ == Look::table ? makePosition(new PositionTableRow(shown_.constructions()), line.entry.id)
                                : makePosition(new PositionCard(shown_.constructions()), line.entry.id);
}

// One template serves both looks, since the table row and the card have the same signal and the
// same parts. The connections catch the id and not the line, as lines_ is rebuilt on every refresh
// while a row may stay.
template <typename Row> QWidget* PositionsSectionBody::makePosition(Row* row, const QString& itemId)
{
    connect(row, &Row::clicked, &state_, [this, itemId] { state_.openOrderItem(itemId); });
    connect(row->parts().quantity, &QuantityStepper::wanted, &state_,
        [this, itemId](int quantity) { state_.changeItemQuantity(itemId, quantity); });
    connectPrice(row->parts().price, itemId);
    offerActions(row, row->parts().menu, itemId, false);
    return row;
}

void PositionsSectionBody::connectPrice(PositionPriceDisplay* price, const QString& itemId)
{
    // The dialogs are given the section and not this body, which is deleted when the look changes.
    connect(price, &PositionPriceDisplay::compositionWanted, &state_,
        [this, itemId] { showItemPriceBreakdown(state_, *parentWidget(), itemId); });
    connect(price, &PositionPriceDisplay::issueWanted, &state_,
        [this, itemId] { showItemErrorDetail(state_, *parentWidget(), itemId); });
}

void PositionsSectionBody::offerActions(QWidget* row, QAbstractButton* button, const QString& itemId, bool isModule)
{
    offerMenu<PositionAction>(
        *this, row, button,
        [this, isModule] {
            return state_.canEdit() ? positionActionMenuEntries(isModule) : QList<MenuEntry<PositionAction>>();
        },
        [this, itemId](PositionAction action) { actions_.dispatchPositionAction(action, itemId); });
}

// Everything about a module happens in the editor of its assembled position.
QWidget* PositionsSectionBody::makeModule(const Line& line)
{
    auto* row = new PositionTableRow(shown_.constructions());
    // Without a readable index the editor is opened for the assembly as a whole.
    const auto index = parseLooseInt(line.module.value("module_index"_L1));
    const QString groupId = line.entry.id;
    connect(row, &PositionTableRow::clicked, &state_, [this, groupId, index] {
        state_.openAssemblyModule(groupId, index ? std::optional(wholeNumber(double(*index))) : std::nullopt);
    });
    // The wanted number is dropped: a module's quantity is not changed from the list, the editor
    // opens instead.
    connect(row->parts().quantity, &QuantityStepper::wanted, &state_,
        [this, groupId] { state_.openAssemblyModule(groupId); });
    // Price and menu go by the module's own item, unlike the presses above, which go by the
    // assembly.
    connectPrice(row->parts().price, moduleItemIdOf(line.module));
    offerActions(row, row->parts().menu, moduleItemIdOf(line.module), true);
    return row;
}

// Connects what the card and the table row of an assembly have in common. `menu` may be null: the
// table row passes no button.
template <typename Row>
Row* PositionsSectionBody::wiredAssembly(Row* row, QAbstractButton* menu, const QString& groupId)
{
    connect(row, &Row::clicked, &state_, [this, groupId] { state_.openAssemblyModule(groupId); });
    connect(row->chevron(), &IconButton::clicked, &state_, [this, groupId] { state_.toggleExpandedAssembly(groupId); });
    row->price()->setCompositionHint(u"Показать состав цены сборной позиции"_s);
    // Both signals of the price lead here. The display number is looked up at the press, because
    // it may have changed since the row was made.
    const auto showParts = [this, groupId] {
        showAssemblyPriceBreakdown(state_, *parentWidget(), groupId, displayNumberOf(groupId));
    };
    connect(row->price(), &PositionPriceDisplay::compositionWanted, &state_, showParts);
    connect(row->price(), &PositionPriceDisplay::issueWanted, &state_, showParts); // among them those without a price
    offerMenu<bool>(
        *this, row, menu,
        [this] {
            const MenuEntry<bool> remove{
                true, {.text = u"Удалить сборную позицию"_s, .icon = u"delete"_s, .isDestructive = true}};
            return state_.canEdit() ? QList{remove} : QList<MenuEntry<bool>>();
        },
        [this, groupId](bool) { actions_.deleteAssemblyGroup(groupId); });
    return row;
}

// Modules carry the id and number of their assembly, so whichever line is found first gives the
// same number. It is 0 if the entry is gone.
int PositionsSectionBody::displayNumberOf(const QString& entryId) const
{
    const auto line = std::ranges::find(lines_, entryId, [](const Line& shown) { return shown.entry.id; });
    return line == lines_.end() ? 0 : line->entry.displayNumber;
}

QWidget* PositionsSectionBody::makeAssembly(const QString& groupId)
{
    if (look_ == Look::cards) {
        auto* card = new AssemblyCard(shown_.constructions());
        return wiredAssembly(card, card->menuButton(), groupId);
    }
    auto* row = wiredAssembly(new AssemblyTableRow(shown_.constructions()), nullptr, groupId);
    // The button acts as a press on the row, so both take the one connection made above.
    connect(row->openButton(), &IconButton::clicked, row, &AssemblyTableRow::click);
    return row;
}

// Fills a row that makeRow() has made for the same line. `line` must be an element of lines_ and
// not a copy, or the last row would not be recognised.
void PositionsSectionBody::refreshRow(QWidget* row, const Line& line)
{
    // The footer has to leave first: it is no PositionsTableRow, and once it is out, lines_ holds
    // at least two lines for the index below.
    if (line.kind == Kind::footer)
        return;
    if (look_ == Look::cards && line.kind == Kind::assembly)
        return static_cast<AssemblyCard*>(row)->show(shown_.assembly(line.entry, {}));
    if (look_ == Look::cards)
        return static_cast<PositionCard*>(row)->show(shown_.position(line.entry, cardThumbnailBox));
    auto* tableRow = static_cast<PositionsTableRow*>(row);
    const bool isLast = &line == &lines_[lines_.size() - 2]; // the footer follows
    tableRow->setColumns(columns_);
    // The last row and the end of an entry are separate matters: an assembly followed by its
    // modules does not end its entry, wherever it stands.
    tableRow->setPlace(isLast ? PositionsTableRow::Place::last : PositionsTableRow::Place::middle, line.endsEntry);
    if (line.kind == Kind::assembly)
        return static_cast<AssemblyTableRow*>(row)->show(shown_.assembly(line.entry, line.picture));
    static_cast<PositionTableRow*>(row)->show(line.kind == Kind::module
            ? shown_.module(line.entry, line.module, line.picture)
            : shown_.position(line.entry, line.picture));
}
