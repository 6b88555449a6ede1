#include "installations/card/card_actions.h"

#include "core/text.h"
#include "installations/card/installation_card_state.h"
#include "installations/records/installation_requests.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

struct CardAction {
    QString name; // the server's
    QString doneText;
    InstallationCardState::IsDone isDone;
};

InstallationCardState::IsDone hasStatus(const QString& status)
{
    return [status](const InstallationSummary& now) { return now.status == status; };
}

Task<bool> post(InstallationCardState& card, CardAction action, QJsonObject body)
{
    return card.runInstallationCardAction(
        action.doneText,
        [&api = card.api(), id = card.summary().id, action, body](
            Guard order) { return postInstallationAction(api, id, order, action.name, body); },
        action.isDone);
}

// Where the installation has changed meanwhile, the question goes, so that the card can be seen. What was typed stands
// in the next one.
Task<bool> sendNote(InstallationCardState& card, CardAction action, QJsonObject body, QString note)
{
    const bool isDone = co_await post(card, action, body);
    const bool mustBeSeen = !isDone && card.hasUnseenChanges();
    card.unsentNotes.insert(action.name, mustBeSeen ? note : QString());
    co_return isDone || mustBeSeen;
}

Task<> askActionNote(
    InstallationCardState& card, Prompt question, CardAction action, std::function<QJsonObject(QString note)> bodyOf)
{
    constexpr int lines = 2, width = 488;
    question.lines = lines;
    question.width = width;
    question.value = card.unsentNotes.value(action.name);
    question.sending.send = [&card, action, bodyOf](
                                const QString& note) { return sendNote(card, action, bodyOf(note), note); };
    co_await card.dialogs().prompt(question);
}

Task<> confirmPart(InstallationCardState& card, QString question, CardAction action)
{
    return askActionNote(card, {.title = question, .label = u"Комментарий"_s, .confirmText = u"Подтвердить"_s}, action,
        [](const QString& note) {
            return QJsonObject{{u"note"_s, note}};
        });
}

} // namespace

Task<> startInstallation(InstallationCardState& card)
{
    const Confirmation question{.title = u"Начать монтаж?"_s,
        .text = u"Статус монтажа изменится на «В работе». Вернуть его в план будет нельзя."_s,
        .confirmText = u"Начать"_s};
    if (co_await card.dialogs().confirm(question))
        co_await post(
            card, {u"start"_s, u"Монтаж начат"_s, hasStatus(u"in_progress"_s)}, {{u"reason"_s, QJsonValue()}});
}

Task<> completeInstallation(InstallationCardState& card)
{
    return askActionNote(card,
        {.title = u"Завершить монтаж"_s, .label = u"Итоговый комментарий"_s, .confirmText = u"Завершить"_s},
        {u"complete"_s, u"Монтаж завершён"_s, hasStatus(u"completed"_s)}, [](const QString& note) {
            QJsonObject body;
            insertIfSet(body, u"completion_notes", note);
            return body;
        });
}

Task<> cancelInstallation(InstallationCardState& card)
{
    return askActionNote(card,
        {.title = u"Отменить монтаж"_s,
            .label = u"Причина отмены"_s,
            .confirmText = u"Отменить монтаж"_s,
            .confirmKey = u"installation-cancel"_s,
            .missingText = u"Заполните поле"_s,
            .isDestructive = true},
        {u"cancel"_s, u"Монтаж отменён"_s, hasStatus(u"cancelled"_s)}, [](const QString& note) {
            return QJsonObject{{u"reason"_s, note}};
        });
}

Task<> confirmTechnicalAssignment(InstallationCardState& card)
{
    return confirmPart(card, u"Подтвердить техническое задание"_s,
        {u"confirm-task"_s, u"Техническое задание подтверждено"_s, &InstallationSummary::isTaskConfirmed});
}

Task<> confirmInstallationMaterials(InstallationCardState& card)
{
    return confirmPart(card, u"Подтвердить материалы"_s,
        {u"confirm-materials"_s, u"Материалы подтверждены"_s, &InstallationSummary::areMaterialsConfirmed});
}

Task<> repriceInstallationMaterials(InstallationCardState& card)
{
    const auto send = [&api = card.api(), id = card.summary().id](
                          Guard order) { return refreshInstallationPrices(api, id, order); };
    if (!co_await card.changeOnServer(u"Обновляем цены"_s, send))
        co_return;
    if (card.summary().isPricingComplete)
        card.notices().tell(u"Цены материалов обновлены"_s, TopToastType::success);
    else
        card.notices().tell(u"Цены обновлены, но смета остаётся неполной"_s, TopToastType::warning);
}

Task<> openInstallationAssignmentPdf(InstallationCardState& card, DocumentOutlet& outlet, DocumentAction action)
{
    if (card.isNew() || !card.isIdle())
        co_return;
    if (!card.isInstallationClosed() && !co_await card.ensureInstallationCardSaved())
        co_return; // the paper would lack what the card shows
    const BusyGuard running = card.showRunning(u"PDF"_s);
    DownloadedFile file;
    try {
        file = co_await fetchInstallationAssignmentPdf(card.api(), card.summary().id);
    } catch (const std::exception& failure) {
        card.notices().tell(u"Не удалось получить PDF: "_s + failureText(failure), TopToastType::error);
        co_return;
    }
    try {
        co_await outlet.deliver(action, file);
    } catch (const std::exception& failure) {
        card.notices().tell(u"Не удалось открыть или сохранить PDF: "_s + failureText(failure),
            {.type = TopToastType::warning, .isFailure = true});
    }
}

static bool isLineOf(const MaterialSuggestion& suggestion, const InstallationLine& line)
{
    return !line.catalogItemId.isEmpty() && line.catalogItemId == suggestion.line.catalogItemId;
}

// Those of which the estimate has none, or another quantity.
static QList<MaterialSuggestion> missingOf(
    QList<MaterialSuggestion> suggestions, const QList<InstallationLine>& estimate)
{
    constexpr double sameQuantity = 0.0005;
    QList<MaterialSuggestion> missing;
    for (MaterialSuggestion& suggestion : suggestions) {
        double largest = 0;
        for (const InstallationLine& line : estimate) {
            if (!isLineOf(suggestion, line))
                continue;
            suggestion.presentQuantity += line.quantity;
            largest = std::max(largest, line.quantity);
        }
        const double wanted = suggestion.line.quantity, others = suggestion.presentQuantity - largest;
        if (std::abs(suggestion.presentQuantity - wanted) > sameQuantity && others < wanted)
            missing.append(suggestion);
    }
    return missing;
}

Task<QList<MaterialSuggestion>> suggestMaterialsFor(InstallationCardState& card)
{
    if (card.isNew() || card.isCardLocked() || !co_await card.ensureInstallationCardSaved())
        co_return {};
    const BusyGuard running = card.showRunning(u"Подбираем материалы"_s);
    QList<MaterialSuggestion> missing;
    try {
        const QList<MaterialSuggestion> all = co_await fetchMaterialSuggestions(card.api(), card.summary().id);
        missing = missingOf(all, card.draft().lines);
        if (all.isEmpty())
            card.notices().tell(u"Подходящих материалов не найдено"_s);
        else if (missing.isEmpty())
            card.notices().tell(u"Все предложенные материалы уже добавлены"_s, TopToastType::success);
    } catch (const std::exception& failure) {
        card.notices().tell(u"Не удалось подобрать материалы: "_s + failureText(failure), TopToastType::error);
    }
    co_return missing;
}

void addSuggestedMaterials(InstallationCardState& card, const QList<MaterialSuggestion>& suggestions)
{
    int added = 0, changed = 0;
    card.change([&](InstallationDraft& draft) {
        for (const MaterialSuggestion& suggestion : suggestions) {
            InstallationLine* largest = nullptr;
            for (InstallationLine& line : draft.lines)
                if (isLineOf(suggestion, line) && (!largest || line.quantity > largest->quantity))
                    largest = &line;
            if (!largest) {
                draft.lines.append(suggestion.line);
                ++added;
                continue;
            }
            InstallationLine line = *largest;
            double others = 0;
            for (const InstallationLine& one : std::as_const(draft.lines))
                if (isLineOf(suggestion, one) && &one != largest)
                    others += one.quantity;
            constexpr double thousandths = 1000; // as far as a quantity goes; 30.2 must not become 30.200000000000003
            line.quantity = std::round((suggestion.line.quantity - others) * thousandths) / thousandths;
            *largest = withSums(line, *largest);
            ++changed;
        }
    });
    QStringList done;
    if (added)
        done << u"добавлено материалов: "_s + QString::number(added);
    if (changed)
        done << u"изменено количество: "_s + QString::number(changed);
    card.notices().tell(capitalized(done.join(u", "_s)), TopToastType::success);
}
