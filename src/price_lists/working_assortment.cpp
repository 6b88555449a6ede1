#include "price_lists/working_assortment.h"

#include "price_lists/assortment_texts.h"

using namespace Qt::StringLiterals;

WorkingAssortment::WorkingAssortment(ApiClient& api, Notices& notices, QObject* parent)
    : PriceListImport(api, parent), notices_(notices)
{
}

void WorkingAssortment::setTarget(const PriceListTarget& target, const QString& unavailableReason)
{
    const QString reason = unavailableReason.trimmed();
    if (target == this->target() && reason == unavailableReason_)
        return;
    beginAnew(target);
    unavailableReason_ = reason;
    attachment_.reset();
    load_.drop(); // what is under way is about another system
    if (reason.isEmpty())
        loadAttachment();
    touch();
}

void WorkingAssortment::setAttachment(const std::optional<QJsonObject>& attachment)
{
    attachment_ = attachment;
    touch();
    emit attachmentChanged(attachment_.has_value());
}

Task<> WorkingAssortment::loadAttachment()
{
    touch();
    const int load = co_await load_.begin(api());
    QString error;
    std::optional<QJsonObject> attachment;
    try {
        attachment = co_await fetchPriceListAttachment(api(), target());
    } catch (const std::exception& failure) {
        error = wordsOfFailure(failure, u"Не удалось узнать, какой прайс подтверждён"_s);
    }
    if (!load_.end(load, error))
        co_return;
    touch();
    if (error.isEmpty())
        setAttachment(attachment);
}

namespace {

Task<QJsonObject> presentAttachment(ApiClient& api, PriceListTarget target)
{
    const auto attachment = co_await fetchPriceListAttachment(api, target);
    co_return attachment ? QJsonObject{{u"attachment"_s, *attachment}} : QJsonObject();
}

// Two answers may write the same time differently.
QString attachmentAsRead(const std::optional<QJsonObject>& attachment)
{
    return attachment
        ? textOf(*attachment, u"file_name") + u'|' + formatConfirmedAt(textOf(*attachment, u"confirmed_at"))
        : QString();
}

// Made by a colleague, or by the member himself when the answer got lost.
QString decisionSince(const std::optional<QJsonObject>& attachment, ImportStep next)
{
    const QString repeat = u" Чтобы оставить своё решение, нажмите ещё раз."_s;
    if (attachment)
        return u"В другом окне или другим сотрудником уже подтверждён прайс «%1»."_s.arg(
                   textOf(*attachment, u"file_name"))
            + repeat;
    return u"В другом окне или другим сотрудником уже отключено ограничение прайсом."_s
        + (next == ImportStep::write ? repeat : QString());
}

} // namespace

Task<bool> WorkingAssortment::readBeforeDecision(ImportStep next)
{
    const PriceListTarget wanted = target();
    const auto answer = co_await run(next, [this, wanted] { return presentAttachment(api(), wanted); });
    if (!answer || wanted != target())
        co_return false;
    const auto shown = std::exchange(attachment_, attachmentIn(*answer));
    if (attachmentAsRead(shown) == attachmentAsRead(attachment_))
        co_return true;
    setError(decisionSince(attachment_, next));
    emit attachmentChanged(attachment_.has_value());
    emit assortmentChanged();
    co_return false;
}

namespace {

QJsonObject confirmationOf(PriceListKind kind, bool switchesComponentsOff)
{
    if (kind == PriceListKind::profiles)
        return {{u"acknowledge_missing_elements"_s, true}, {u"disable_unlisted_components"_s, switchesComponentsOff}};
    return {{u"acknowledge_missing_articles"_s, true}, {u"apply_prices"_s, false}};
}

QString confirmedText(const AssortmentTexts& texts, const QJsonObject& answer)
{
    const QJsonValue switchedOff = answer.value("component_availability_sync"_L1);
    if (switchedOff.isObject())
        return u"Прайс прикреплён; отключено комплектующих: %1"_s.arg(
            parseLooseInt(switchedOff["disabled_count"_L1]).value_or(0));
    const QJsonObject attachment = attachmentIn(answer).value_or(QJsonObject());
    return texts.attachedNotice.arg(textOr(attachment.value(texts.attachedCountKey), u"0"_s));
}

// After a lost answer: the confirmation, when the server has made it all the same.
Task<std::optional<QJsonObject>> confirmationSince(
    ApiClient& api, PriceListTarget target, std::optional<QJsonObject> before, QString fileName)
{
    const auto now = co_await fetchPriceListAttachment(api, target);
    if (!now || now == before || textOf(*now, u"file_name") != fileName)
        co_return std::nullopt;
    co_return QJsonObject{{u"attachment"_s, *now}};
}

Task<std::optional<QJsonObject>> withdrawalSince(ApiClient& api, PriceListTarget target)
{
    const auto now = co_await fetchPriceListAttachment(api, target);
    co_return now ? std::nullopt : std::optional(QJsonObject());
}

} // namespace

Task<> WorkingAssortment::confirm(bool switchesComponentsOff)
{
    const PriceListTarget confirmed = target();
    const QString fileName = textOf(draft().uploaded.value_or(QJsonObject()), u"file_name");
    const auto answer = co_await write(u"confirm-assortment"_s, confirmationOf(confirmed.kind, switchesComponentsOff),
        [this, confirmed, before = attachment_, fileName] {
            return confirmationSince(api(), confirmed, before, fileName);
        });
    if (!answer)
        co_return;
    if (confirmed == target())
        setAttachment(attachmentIn(*answer));
    notices_.tell(confirmedText(assortmentTexts(confirmed.kind), *answer), TopToastType::success);
    emit assortmentChanged();
}

Task<> WorkingAssortment::withdraw()
{
    const PriceListTarget freed = target();
    const auto answer = co_await run(
        ImportStep::withdraw, [this, freed] { return deletePriceListAttachment(api(), freed); },
        [this, freed] { return withdrawalSince(api(), freed); });
    if (!answer)
        co_return;
    setAttachment(std::nullopt);
    notices_.tell(u"Ограничение прайсом отключено"_s, TopToastType::success);
    emit assortmentChanged();
}
