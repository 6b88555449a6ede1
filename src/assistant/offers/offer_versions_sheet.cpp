/*
 * Builds the dialog in which one issued version of an offer is chosen. Each version becomes a
 * pressable row, and a click closes the dialog with that version as its answer, which the PDF view
 * then opens. Rows without a printable document are shown but disabled. formatOfferTotal() writes
 * the sums in the rows.
 */
#include "assistant/offers/offer_versions_sheet.h"

#include "core/text.h"
#include "documents/offer_versions/offer_version.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pressable.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

const QString dot = u" • "_s;

// One version as a button made of labels and icons. Its colours under the pointer and its focus
// ring are painted here, and the rest is drawn by the child widgets.
class VersionRow : public Pressable {
public:
    explicit VersionRow(const AiCommercialOfferVersion& version)
    {
        const QString name = u"Версия %1"_s.arg(version.version) + dot + offerStatusLabel(version.status);
        const QString facts = formatDate(version.issuedAt) + dot + u"%1 поз."_s.arg(version.activeLineCount) + dot
            + formatOfferTotal(version.totalAmount) + u" ₽"_s;
        setElementKey(this, u"ai-commercial-version-%1"_s.arg(version.version));
        // paintEvent() does not draw this text; the labels below show the name and facts, while
        // the text and description serve accessibility.
        setText(name);
        setAccessibleDescription(facts);
        // A disabled button sends no clicks, so a version that cannot be printed can never become
        // the answer. The tooltip gives the reason.
        setEnabled(version.isPrintable);
        setToolTip(version.isPrintable ? QString() : u"Версия не содержит печатного snapshot"_s);
        setCursor(version.isPrintable ? Qt::PointingHandCursor : Qt::ArrowCursor);
        setSizePolicy(
            QSizePolicy::Preferred, QSizePolicy::Preferred); // a button would insist on the width of its texts

        QHBoxLayout* row = rowIn(this, 12, {8, 10, 8, 10});
        // The version in force is marked by a coloured tick, the others by a plain document.
        row->addWidget(version.isCurrent ? new IconView(u"check_circle"_s, 24, &UiColors::main)
                                         : new IconView(u"description"_s, 24));
        QVBoxLayout* texts = addColumn(row, 2, 1);
        texts->addWidget(new ElidedLabel(name, {.weight = Weight::medium}));
        texts->addWidget(new ElidedLabel(facts, {.size = 12, .color = &UiColors::secondaryText, .lines = 2}));
        row->addWidget(new IconView(version.isPrintable ? u"open_in_new"_s : u"block"_s));
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawBox(painter, rect(), 6, stateLayer(colorsOf(this).text));
        if (showsFocus())
            drawFocusRing(painter, rect(), 6, colorsOf(this));
    }
};

} // namespace

QString formatOfferTotal(double roubles)
{
    // Two decimals are always asked for, then a point replaces the comma and whole sums lose their
    // zeros: 980 goes from "980,00" through "980.00" to "980", while 980.1 stays "980.10".
    const QString text = formatNumber(roubles, 2, 2).replace(u',', u'.');
    return text.endsWith(".00"_L1) ? text.chopped(3) : text;
}

DialogOf<AiCommercialOfferVersion>* buildOfferVersionsSheet(const AiCommercialOfferVersions& versions)
{
    auto* sheet = new DialogOf<AiCommercialOfferVersion>(
        {.title = u"Версии КП • "_s + versions.orderNumberDisplay, .width = 560, .hasCross = false});
    setElementKey(sheet, u"ai-commercial-versions-dialog"_s);
    sheet->addCancelButton(u"Закрыть"_s);
    // An empty list still gives a dialog, with a sentence in place of the rows.
    if (versions.items.isEmpty()) {
        sheet->body()->addWidget(paragraphLabel(u"Выданных версий КП пока нет."_s));
        return sheet;
    }
    auto* rows = new KeyedRows({.gap = 9, .hasDividers = true});
    // Rows are keyed by offer id. The last function, meant for updating a row, is empty because
    // the list is shown once and does not change while the dialog is open.
    rows->show(rowsOf(
        versions.items, &AiCommercialOfferVersion::offerId,
        [sheet](const AiCommercialOfferVersion& version) {
            auto* row = new VersionRow(version);
            // The version is captured by value, since `versions` is only a reference and the click
            // comes long after this function has returned. With the sheet as context the
            // connection ends when the sheet does.
            QObject::connect(row, &Pressable::clicked, sheet, [sheet, version] { sheet->closeWith(version); });
            return row;
        },
        [](VersionRow*, const AiCommercialOfferVersion&) {}));
    sheet->body()->addWidget(rows);
    return sheet;
}
