#include "installations/card/card_actions.h"

#include "installations/card/installation_card_state.h"
#include "installations/records/installation_requests.h"

#include <QSet>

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

Task<> askActionNote(
    InstallationCardState& card, Prompt question, CardAction action, std::function<QJsonObject(QString note)> bodyOf)
{
    constexpr int lines = 2, width = 488;
    question.lines = lines;
    question.width = width;
    question.sending.send = [&card, action, bodyOf](const QString& note) { return post(card, action, bodyOf(note)); };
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
    const Confirmation question{
        .title = u"Начать монтаж?"_s, .text = u"Статус монтажа изменится на «В работе»."_s, .confirmText = u"Начать"_s};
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
        card.notices().tell(u"Не удалось открыть или сохранить PDF: "_s + failureText(failure), TopToastType::warning);
    }
}

Task<QList<MaterialSuggestion>> suggestMaterialsFor(InstallationCardState& card)
{
    if (card.isNew() || card.isCardLocked() || !co_await card.ensureInstallationCardSaved())
        co_return {};
    const BusyGuard running = card.showRunning(u"Подбираем материалы"_s);
    QList<MaterialSuggestion> suggestions;
    try {
        suggestions = co_await fetchMaterialSuggestions(card.api(), card.summary().id);
        if (suggestions.isEmpty())
            card.notices().tell(u"Подходящих материалов не найдено"_s);
    } catch (const std::exception& failure) {
        card.notices().tell(u"Не удалось подобрать материалы: "_s + failureText(failure), TopToastType::error);
    }
    co_return suggestions;
}

void addSuggestedMaterials(InstallationCardState& card, const QList<MaterialSuggestion>& suggestions)
{
    QSet<QString> present;
    for (const InstallationLine& line : card.draft().lines)
        if (!line.catalogItemId.isEmpty())
            present.insert(line.catalogItemId);
    QList<InstallationLine> added;
    for (const MaterialSuggestion& suggestion : suggestions)
        if (!present.contains(suggestion.line.catalogItemId))
            added.append(suggestion.line);
    if (added.isEmpty())
        return card.notices().tell(u"Все предложенные материалы уже добавлены"_s, TopToastType::success);
    card.change([&](InstallationDraft& draft) { draft.lines += added; });
    card.notices().tell(u"Добавлено материалов: "_s + QString::number(added.size()), TopToastType::success);
}
