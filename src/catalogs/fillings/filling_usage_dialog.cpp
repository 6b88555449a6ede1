/*
 * Shows the order positions that use a filling and, while it is still active, offers to switch it
 * off. The dialog receives the request as a task, shows a busy ring while load() waits for it,
 * then puts either the list or an error in its place. Closing with "disable" is just an answer;
 * the change itself is left to the caller. Numbers that are missing read as 0, which the texts
 * treat as unknown.
 */
#include "catalogs/fillings/filling_usage_dialog.h"

#include "catalog_data/glass_types.h"
#include "catalogs/fillings/filling_record.h"
#include "core/text.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/lists/list_row.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

int intOrZero(const QJsonObject& json, QStringView key)
{
    return int(parseLooseInt(json.value(key)).value_or(0));
}

QString textOrDash(const QJsonObject& json, QStringView key)
{
    return trimmedOrNull(json, key).value_or(u"—"_s);
}

// Cuts at the first "T" and then at the first space, so both usual ways of joining date and time
// leave the date alone. Text with neither stays whole, and no time zone is applied.
QString usageDateText(const QJsonObject& use)
{
    return trimmedTextOf(use, u"order_created_at").section(u'T', 0, 0).section(u' ', 0, 0);
}

// Makes exactly the two lines that the row allows: position 3 labelled "Кухня", 1200 by 1400,
// quantity 2, gives "Позиция 3 · Кухня" and below it "1200 × 1400 мм · 2 шт.". One missing side is
// enough to show the size as a dash.
QString usageDetails(const QJsonObject& use)
{
    QString position = u"Позиция %1"_s.arg(intOrZero(use, u"position_number"));
    if (const QString label = trimmedTextOf(use, u"position_label"); !label.isEmpty())
        position += u" · "_s + label;
    const int width = intOrZero(use, u"width_mm"), height = intOrZero(use, u"height_mm");
    const int quantity = intOrZero(use, u"quantity");
    return position + u'\n' + (width > 0 && height > 0 ? u"%1 × %2 мм"_s.arg(width).arg(height) : u"размер —"_s)
        + u" · "_s + (quantity > 0 ? u"%1 шт."_s.arg(quantity) : u"кол-во —"_s);
}

class FillingUsageRow : public ListRow {
public:
    explicit FillingUsageRow(const QJsonObject& use)
        : ListRow({.title = textOrDash(use, u"order_number_display") + u" · "_s + textOrDash(use, u"client_name"),
            .detail = usageDetails(use),
            .detailLines = 2,
            .icon = u"receipt_long"_s,
            .isClickable = false})
    {
        auto* end = new QWidget;
        QVBoxLayout* column = columnIn(end, 0);
        column->addWidget(new ElidedLabel(usageDateText(use), {.size = 12, .alignment = Qt::AlignRight}));
        // Both tests are needed: a missing key yields an undefined value, for which isNull() is
        // false, so without contains() such an order would be marked as archived.
        if (!use.value("order_archived_at"_L1).isNull() && use.contains("order_archived_at"_L1))
            column->addWidget(new ElidedLabel(
                u"Архив"_s, {.size = 12, .color = &UiColors::secondaryText, .alignment = Qt::AlignRight}));
        addTrailing(end);
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        // The base row paints first, so that the separator on the bottom pixel line ends up on top
        // of it.
        ListRow::paintEvent(event);
        QPainter(this).fillRect(0, height() - 1, width(), 1, colorsOf(this).outline);
    }
};

// The list is filled once and never updated, hence the empty keys and the empty update function.
LazyRows* usageRows(const QList<QJsonObject>& uses)
{
    constexpr int rowHeight = 64, mostHeight = 340;
    auto* rows = new LazyRows({.padding = {}, .gap = 1, .usualHeight = rowHeight});
    rows->show(rowsOf(
        uses, [](const QJsonObject&) { return QString(); },
        [](const QJsonObject& use) { return new FillingUsageRow(use); }, [](FillingUsageRow*, const QJsonObject&) {}));
    // Each row counts 64 pixels plus a gap of 1: three uses take 195, while six would need 390 and
    // are held to 340.
    rows->setFixedHeight(int(std::min<qsizetype>(mostHeight, uses.size() * (rowHeight + 1))));
    return rows;
}

} // namespace

// Falls back to a plain word without a formula, even if the thickness is known, since a thickness
// alone would not name the filling.
QString fillingUsageLabel(const QJsonObject& filling)
{
    const QString formula = trimmedTextOf(filling, u"formula");
    if (formula.isEmpty())
        return u"заполнение"_s;
    const QString thickness = trimmedTextOf(filling, u"thickness_mm");
    return thickness.isEmpty() ? formula : u"%1, %2 мм"_s.arg(formula, thickness);
}

// The id is taken by value because a coroutine may outlive its caller's variables. The api is held
// by reference and must last until the task ends. An empty id sends no request, and its empty
// answer shows as "not found".
Task<QJsonObject> startGlassUsageLoad(ApiClient& api, QString fillingId)
{
    if (fillingId.isEmpty())
        co_return QJsonObject();
    co_return co_await fetchGlassTypeUsage(api, fillingId);
}

FillingUsageDialog::FillingUsageDialog(const QJsonObject& filling, Task<QJsonObject> usage)
    : DialogOf({.title = u"Где используется "_s + fillingUsageLabel(filling), .width = 560}),
      isActive_(isGlassActive(filling)), waiting_(new QWidget)
{
    columnIn(waiting_, 0, {0, 28, 0, 28})->addWidget(new BusyRing, 0, Qt::AlignHCenter);
    body()->addWidget(waiting_);
    addCancelButton(u"Закрыть"_s);
    if (isActive_) {
        Button* disable =
            addButton({.text = u"Выключить и убрать из выбора"_s, .icon = u"archive"_s, .kind = ButtonKind::filled});
        connect(disable, &Button::clicked, this, [this] { closeWith(GlassUsageDialogResult::disable); });
    }
    // Comes last because load() works on waiting_ and the body, which must be set up by then.
    load(std::move(usage));
}

// The task is a by-value parameter, so it lives in this coroutine for as long as it is awaited.
Task<> FillingUsageDialog::load(Task<QJsonObject> usage)
{
    try {
        const QJsonObject loaded = co_await usage;
        waiting_->hide();
        showUsage(loaded);
    } catch (const std::exception&) {
        waiting_->hide();
        body()->addWidget(new ElidedLabel(
            u"Не удалось загрузить заказы с этим заполнением."_s, {.color = &UiColors::error, .lines = 0}));
    }
    // The content has changed size after success and failure alike, so the signal stands behind
    // both paths.
    emit heightChanged();
}

void FillingUsageDialog::showUsage(const QJsonObject& usage)
{
    const QList<QJsonObject> uses = objectsOf(listOf(usage, u"items"));
    const int count = intOrZero(usage, u"usage_count"), orders = intOrZero(usage, u"order_count");
    const auto addNote = [this](const QString& text) {
        body()->addWidget(new ElidedLabel(text, {.color = &UiColors::secondaryText, .lines = 0}));
    };
    // A positive count with no items, or items without a count, is also reported as not found.
    if (count <= 0 || uses.isEmpty())
        return addNote(u"В заказах это заполнение не найдено."_s);
    body()->addWidget(
        new ElidedLabel(u"Используется: %1 в %2."_s.arg(russianCountPhrase(count, u"позиция", u"позиции", u"позиций"),
                            russianCountPhrase(orders, u"заказе", u"заказах", u"заказах")),
            {.weight = Weight::bold, .lines = 0}));
    body()->addWidget(usageRows(uses));
    // The answer may list fewer positions than it counts: with 50 items and a count of 120 the
    // note says that the first 50 of 120 are shown.
    if (uses.size() < count)
        addNote(u"Показаны первые %1 из %2."_s.arg(uses.size()).arg(count));
    // This note appears in just the case where the constructor left out the button for switching
    // off.
    if (!isActive_)
        addNote(u"Заполнение уже выключено и не показывается менеджеру в выборе."_s);
}
