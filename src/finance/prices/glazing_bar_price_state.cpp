/*
 * Holds the glazing bars of one production and carries out the reading and saving of their prices.
 * A save goes through changeKnowingly() with a RecordChange made when editing began, and is
 * followed by a fresh reading rather than by patching the list in place. A BusyGuard shared by
 * both steps keeps the price marked as being saved until that reading ends. Errors of saving and
 * of reading are kept apart and joined only for display.
 */
#include "finance/prices/glazing_bar_price_state.h"

#include "finance/prices/glazing_bar_prices.h"

using namespace Qt::StringLiterals;

static const QString pricePerMetre = u"price_per_meter"_s;

GlazingBarPriceState::GlazingBarPriceState(ApiClient& api, const QString& productionId, QObject* parent)
    : State(parent), api_(api), productionId_(productionId)
{
    loadDecorativeBarPrices();
}

// The first match wins; an unknown id gives an empty object, which callers must check for.
QJsonObject GlazingBarPriceState::bar(const QString& id) const
{
    for (const QJsonObject& one : bars())
        if (textOf(one, u"id") == id)
            return one;
    return {};
}

QString GlazingBarPriceState::errorText() const
{
    // The save error comes first. Empty entries are removed so that one message brings no blank
    // line, and no message gives an empty text, which means no error.
    QStringList errors{saveError_, load_.error()};
    errors.removeAll(QString());
    return errors.join(u'\n');
}

void GlazingBarPriceState::forgetSaveError()
{
    saveError_.clear();
    touch();
}

Task<> GlazingBarPriceState::loadDecorativeBarPrices()
{
    touch();
    const int load = co_await load_.begin(api_);
    // The result waits in local variables until load_.end() accepts this reading; if it does not,
    // neither the bars nor the error are taken over.
    std::optional<QList<QJsonObject>> loaded;
    QString error;
    try {
        loaded = co_await fetchDecorativeBarPrices(api_, productionId_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить цены шпросов"_s);
    }
    if (!load_.end(load, error))
        co_return;
    // After a failure the earlier bars stay, so hasLoaded() remains true and the error appears
    // above them instead of replacing them.
    if (loaded)
        bars_ = loaded;
    touch();
}

// The functions capture the client by reference and the production by value, but not this state,
// so the change itself does not depend on the state's lifetime. The client must outlive it.
std::shared_ptr<RecordChange> GlazingBarPriceState::changeOf(const QJsonObject& bar) const
{
    return std::make_shared<RecordChange>(RecordChange{
        .update =
            [&api = api_, production = productionId_](const QJsonObject& typed) {
                return updateDecorativeBarPrice(api, textOf(typed, u"id"), production, numberOf(typed, pricePerMetre));
            },
        .read = [&api = api_, production = productionId_] { return fetchDecorativeBarPrices(api, production); },
        .formOf =
            [](const QJsonObject& stored) {
                // Reduces a bar to the two members that savePrice() sends, so its name, colour and
                // the rest play no part in the change.
                return QJsonObject{{u"id"_s, stored.value("id"_L1)}, {pricePerMetre, stored.value(pricePerMetre)}};
            },
        .labels = {{pricePerMetre, u"Закупочная цена"_s}},
        .opened = bar});
}

Task<QString> GlazingBarPriceState::savePrice(std::shared_ptr<RecordChange> change, double price)
{
    saveError_.clear();
    const QString barId = textOf(change->opened, u"id");
    // Shared because it has two owners in turn: this coroutine during the write, then
    // reloadAfterSave(). The mark goes when the last of them lets go.
    const std::shared_ptr<BusyGuard> saving(new BusyGuard(marked(savingPrices_, barId)));
    try {
        co_await changeKnowingly(api_, change, QJsonObject{{u"id"_s, barId}, {pricePerMetre, price}});
    } catch (const std::exception& failure) {
        saveError_ = wordsOfFailure(failure, u"Не удалось сохранить цену"_s);
        // If the request surely never arrived, the stored price is unchanged and nothing needs
        // reading. Otherwise the price may have been written despite the error, so the bars are
        // read again and the error is still answered.
        if (!mayHaveArrived(failure))
            co_return saveError_;
    }
    // Not awaited: the caller gets its answer at once while the reading goes on.
    reloadAfterSave(saving); // also when only the answer got lost
    co_return saveError_;
}

Task<> GlazingBarPriceState::reloadAfterSave(std::shared_ptr<BusyGuard> saving)
{
    co_await loadDecorativeBarPrices();
    saving.reset();
}
