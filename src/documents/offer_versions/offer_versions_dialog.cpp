#include "documents/offer_versions/offer_versions_dialog.h"

#include "core/busy.h"
#include "documents/offer_versions/offer_version_row.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pages/load_view.h"
#include "ui/pages/set_blocked.h"

using namespace Qt::StringLiterals;

// A single row would else take the height of all, its lines far apart.
static QWidget* atTop(QWidget* rows)
{
    auto* place = new QWidget;
    QVBoxLayout* column = columnIn(place);
    column->addWidget(rows);
    column->addStretch(1);
    return place;
}

CommercialOfferVersionsDialog::CommercialOfferVersionsDialog(
    ApiClient& api, const QString& orderId, const QString& currentOfferId, Open open)
    : DialogOf({.title = u"Версии КП"_s, .width = 508, .hasCross = false}), currentOfferId_(currentOfferId.trimmed()),
      open_(std::move(open)), rows_(new KeyedRows({.gap = 9, .hasDividers = true})), view_(new LoadView(atTop(rows_))),
      close_(addCancelButton(u"Закрыть"_s))
{
    constexpr int leastHeight = 140;
    view_->setMinimumHeight(leastHeight);
    view_->setEmpty({.icon = u"inbox"_s, .text = u"Версий КП пока нет"_s});
    view_->setErrorLook({.icon = u"error_outline"_s});
    body()->addWidget(view_);
    load(api, orderId);
}

Task<> CommercialOfferVersionsDialog::load(ApiClient& api, QString orderId)
{
    try {
        versions_ = co_await fetchCommercialOffers(api, orderId);
        refresh();
    } catch (const std::exception&) {
        view_->show(false, u"Не удалось загрузить версии КП"_s);
    }
}

void CommercialOfferVersionsDialog::refresh()
{
    rows_->show(rowsOf(
        *versions_, &OfferVersion::id,
        [this](const OfferVersion& version) {
            auto* row = new OfferVersionRow(version, version.isCurrent.value_or(version.id == currentOfferId_));
            connect(row, &OfferVersionRow::clicked, this, [this, id = version.id] { openOfferVersion(id); });
            return row;
        },
        [this](OfferVersionRow* row, const OfferVersion& version) {
            row->setOpening(!version.id.isEmpty() && version.id == openingOfferId_);
        }));
    setBlocked(rows_, !openingOfferId_.isEmpty());
    close_->setEnabled(openingOfferId_.isEmpty());
    view_->show(false, {}, versions_->isEmpty());
}

Task<> CommercialOfferVersionsDialog::openOfferVersion(QString offerId)
{
    openingOfferId_ = offerId;
    refresh();
    const BusyGuard opening(this, [this] {
        openingOfferId_.clear();
        refresh();
    });
    co_await open_(offerId);
    cancel();
}
