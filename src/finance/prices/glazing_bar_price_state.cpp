#include "finance/prices/glazing_bar_price_state.h"

#include "finance/prices/glazing_bar_prices.h"

using namespace Qt::StringLiterals;

GlazingBarPriceState::GlazingBarPriceState(ApiClient& api, const QString& productionId, QObject* parent)
    : State(parent), api_(api), productionId_(productionId)
{
    loadDecorativeBarPrices();
}

QJsonObject GlazingBarPriceState::bar(const QString& id) const
{
    for (const QJsonObject& one : bars())
        if (textOf(one, u"id") == id)
            return one;
    return {};
}

QString GlazingBarPriceState::errorText() const
{
    QStringList errors{saveError_, loadError_};
    errors.removeAll(QString());
    return errors.join(u'\n');
}

Task<> GlazingBarPriceState::loadDecorativeBarPrices()
{
    const int request = ++loadRequest_;
    isLoading_ = !hasLoaded();
    touch();
    std::optional<QList<QJsonObject>> loaded;
    QString error;
    try {
        loaded = co_await fetchDecorativeBarPrices(api_, productionId_);
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось загрузить цены шпросов"_s);
    }
    if (request != loadRequest_)
        co_return;
    if (loaded)
        bars_ = loaded;
    loadError_ = error;
    isLoading_ = false;
    touch();
}

Task<QString> GlazingBarPriceState::savePrice(QString barId, double price)
{
    savingPrices_.insert(barId);
    saveError_.clear();
    touch();
    const auto saving = std::make_shared<BusyGuard>(this, [this, barId] {
        savingPrices_.remove(barId);
        touch();
    });
    try {
        co_await updateDecorativeBarPrice(api_, barId, productionId_, price);
    } catch (const std::exception& failure) {
        saveError_ = wordsOfFailure(failure, u"Не удалось сохранить цену"_s);
        if (!mayHaveArrived(failure))
            co_return saveError_;
    }
    reloadAfterSave(saving); // also when only the answer got lost
    co_return saveError_;
}

Task<> GlazingBarPriceState::reloadAfterSave(std::shared_ptr<BusyGuard> saving)
{
    co_await loadDecorativeBarPrices();
    saving.reset();
}
