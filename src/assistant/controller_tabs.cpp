#include "assistant/assistant_controller.h"

#include "catalog_data/productions.h"
#include "core/busy.h"

using namespace Qt::StringLiterals;

// How tabs open, come to the front and close.

namespace {

struct ProductionOption {
    QString id;
    QString label;
};

bool isActiveUnlessFalse(const QJsonObject& production)
{
    return boolOf(production, u"is_active", true);
}

QList<ProductionOption> productionOptions(const QList<QJsonObject>& productions)
{
    QList<ProductionOption> options;
    for (const QJsonObject& production : productions) {
        const QString id = trimmedTextOf(production, u"id");
        const QString label = joinWithDots({textOf(production, u"name"), textOf(production, u"code")});
        if (isActiveUnlessFalse(production) && !id.isEmpty())
            options.append({id, label.isEmpty() ? id : label});
    }
    return options;
}

// One that has gone into an order, or may have, is not said to be lost.
QString farewellTo(const AiProductDraftTab& draft)
{
    return draft.mayBeOrdered() ? u"Черновик закрыт."_s : u"Черновик отменён. Ничего не рассчитано и не сохранено."_s;
}

QString lossOf(const AiProductDraftTab& draft)
{
    const QString known = draft.mayBeOrdered() ? QString() : draft.title() + u" не сохранён и не добавлен в заказ. "_s;
    return known + u"Вернуть его не получится."_s;
}

} // namespace

Task<std::optional<QString>> AiAssistantController::chooseProduction(QString preferredId)
{
    const QList<ProductionOption> options = productionOptions(co_await fetchActiveProductions(api_));
    if (options.isEmpty())
        throw std::runtime_error("Нет доступного активного производства");
    if (options.size() == 1)
        co_return options.first().id;
    ChoiceQuestion question{.title = u"Выберите производство"_s, .key = u"ai-product-production-dialog"_s};
    for (const ProductionOption& option : options) {
        if (option.id == preferredId)
            co_return option.id;
        question.rows.append({.text = option.label, .key = u"ai-product-production-"_s + option.id});
    }
    const std::optional<int> chosen = co_await dialogs_.choose(question);
    co_return chosen ? std::optional(options[*chosen].id) : std::nullopt;
}

Task<bool> AiAssistantController::openNewDraftTab(bool keepsProduction)
{
    const AiProductDraftTab* tab = activeProductDraftTab();
    const QString opened = co_await openDraftTab(
        tabs_.activeTabId(), {.productionId = keepsProduction && tab ? tab->productionId() : QString()});
    co_return !opened.isEmpty();
}

Task<QString> AiAssistantController::openDraftTab(QString besideTabId, AiProductDraftTab::Origin origin)
{
    if (!canChat_ || isOpeningTab_)
        co_return {};
    if (tabs_.isFull()) {
        postTabLimitNotice();
        co_return {};
    }
    const BusyGuard opening = marked(isOpeningTab_);
    try {
        const std::optional<QString> productionId = co_await chooseProduction(origin.productionId);
        if (!productionId)
            co_return {};
        origin.productionId = *productionId;
        co_return createDraftTab(besideTabId, origin);
    } catch (const std::exception&) {
        conversation_.appendMessage(unavailableMessage(u"product_production_unavailable"_s,
                                        u"Производство недоступно"_s, u"Не удалось выбрать доступное производство."_s),
            activeProductDraftTab() ? tabs_.activeTabId() : QString());
    }
    co_return {};
}

QString AiAssistantController::createDraftTab(const QString& besideTabId, AiProductDraftTab::Origin origin)
{
    if (tabs_.isFull())
        return {};
    origin.draftNumber = tabs_.nextDraftNumber();
    auto tab = std::make_unique<AiProductDraftTab>(api_, conversation_, std::move(origin));
    connect(tab.get(), &State::changed, this, [this] { touch(); });
    const QString id = tab->id();
    tabs_.addWorkspaceTab(std::move(tab), besideTabId == tabs_.activeTabId());
    return id;
}

void AiAssistantController::activateWorkspaceTab(const QString& id)
{
    if (tabs_.activateTab(id))
        welcomeActiveTab();
}

AiProductDraftTab* AiAssistantController::draftTab(const QString& id) const
{
    return qobject_cast<AiProductDraftTab*>(tabs_.tab(id));
}

void AiAssistantController::postTabLimitNotice()
{
    conversation_.appendChatMessage(
        systemMessage(u"Можно открыть не более 8 рабочих вкладок. Закройте одну из них."_s));
}

void AiAssistantController::welcomeActiveTab()
{
    if (AiCommercialArtifactTab* offer = activeArtifactTab()) {
        offer->lookWhetherItIsStale();
        offer->loadCommercialArtifactPdf();
    }
    AiProductDraftTab* tab = activeProductDraftTab();
    if (!tab || !tab->draft())
        return;
    tab->construction().loadDraftTabCatalogs();
    tab->scheduleDraftExpiry();
}

void AiAssistantController::closeWorkspaceTab(const QString& id)
{
    const AiWorkspaceTab* tab = tabs_.tab(id);
    if (!tab)
        return;
    const auto* draft = qobject_cast<const AiProductDraftTab*>(tab);
    const QString farewell = draft ? farewellTo(*draft) : QString();
    const bool wasActive = tab == tabs_.activeWorkspaceTab();
    conversation_.removeTabMessages(id);
    tabs_.removeWorkspaceTab(id);
    if (!farewell.isEmpty())
        conversation_.appendMessage(systemMessage(farewell), {});
    if (wasActive)
        welcomeActiveTab();
}

void AiAssistantController::leaveProductDraft()
{
    if (isProductModeOn())
        closeWorkspaceTab(tabs_.activeTabId());
}

Task<bool> AiAssistantController::confirmLosing(QString loss)
{
    return dialogs_.confirm({.title = u"Закрыть черновик?"_s,
        .text = loss,
        .confirmText = u"Закрыть"_s,
        .cancelText = u"Вернуться"_s,
        .isDestructive = true});
}

// Its cross is a decision, and a window that was described in a sentence is described again as quickly. What was drawn
// by hand is not.
Task<> AiAssistantController::dismissTab(QString id)
{
    const auto* draft = qobject_cast<const AiProductDraftTab*>(tabs_.tab(id));
    const bool isDrawnByHand = draft && draft->isDrawingUnsaved() && draft->construction().hasManualEdits();
    if (!isDrawnByHand || co_await confirmLosing(lossOf(*draft)))
        closeWorkspaceTab(id);
}

// Nothing in these words says that the draft ends.
Task<> AiAssistantController::returnToChat()
{
    const AiProductDraftTab* draft = activeProductDraftTab();
    const QString id = tabs_.activeTabId();
    if (draft && draft->isDrawingUnsaved() && !co_await confirmLosing(lossOf(*draft)))
        co_return;
    if (id != tabs_.activeTabId() || !isProductModeOn())
        co_return;
    const QString typed = activeProductDraftTab()->unsentWords(); // perhaps because it is a question for the chat
    leaveProductDraft();
    // In sight where it can be, but never among the words for another draft.
    const QString place = composerText().trimmed().isEmpty() ? tabs_.activeTabId() : QString();
    QStringList words{unsentTextBeside(place), typed};
    words.removeAll(QString());
    setUnsentTextBeside(place, words.join(u'\n'));
    touch();
}
