#pragma once

#include "assistant/contracts/chat_requests.h"
#include "assistant/contracts/commercial_requests.h"
#include "assistant/drafts/product_draft_tab.h"
#include "assistant/offers/commercial_artifact_tab.h"
#include "assistant/voice/speech_provider.h"
#include "assistant/workspace_tabs.h"
#include "ui/dialogs/notices.h"

struct OrderActionScope;

// The assistant of one page: a conversation, the tabs beside it, and who of them answers a message. It lives as long as
// the page, also while the member looks at an order.
class AiAssistantController : public State {
    Q_OBJECT

public:
    AiAssistantController(ApiClient& api, Dialogs& dialogs, Notices& notices);
    ~AiAssistantController() override { speech_.release(); }

    void setCanChat(bool canChat); // the right to talk to the assistant
    bool canChat() const { return canChat_; }
    bool isBusy() const; // with something that was said: nothing else can be sent
    bool isAnswering() const; // an answer is due in the chat
    bool isWorking() const; // … which may change what stands in the workspace

    const Conversation& conversation() const { return conversation_; }
    const AiWorkspaceTabs& tabs() const { return tabs_; }
    AiProductDraftTab* activeProductDraftTab() const { return tabs_.active<AiProductDraftTab>(); }
    AiCommercialArtifactTab* activeArtifactTab() const { return tabs_.active<AiCommercialArtifactTab>(); }
    QList<AiConversationMessage> activeTabMessages() const { return conversation_.messagesFor(tabs_.activeTabId()); }
    bool isProductModeOn() const;
    bool hasLiveDraft() const;

    bool hasUnsavedWork() const; // in any of the tabs

    // What is being typed belongs to the tab in front.
    QString composerText() const;
    void setComposerText(const QString& text); // on each key: tells nobody

    SpeechToTextProvider& speechProvider() { return speech_; }

    Task<> routeAssistantMessage(QString text, QString subjectOrderId = {});
    Task<bool> openNewDraftTab(bool keepsProduction = false); // false: none was opened
    void activateWorkspaceTab(const QString& id);
    void closeWorkspaceTab(const QString& id);
    void leaveProductDraft(); // closes the draft that messages go to
    void welcomeActiveTab(); // it comes to the front, or into sight again
    // By a member's press. They ask before work is lost that he does not expect to lose.
    Task<> dismissTab(QString id);
    Task<> returnToChat();

    // What the views offer for the draft in front. Nothing happens while something is under way.
    Task<> calculateDraft();
    Task<> resolveDraftChoice(AiProductCatalogField field, QString candidateId);
    void promptExactChoice();
    void editDraftByText();
    Task<> cancelActiveDraft(); // also when messages go to the chat again
    Task<std::optional<AiWorkspaceReadResponse>> askHardwareCompositionAndPrices(); // for `showHardwareComposition`

    // The draft in front goes into the company's orders, through dialogs over the page. What is still being typed is
    // taken along, or asked about.
    Task<> createOrderFromDraft();
    Task<> addDraftToOrder();
    void showOrderResult(const OrderActionScope& ordered, const AiWorkspaceActionResult& result);
    void showCreatedOrder(AiProductDraftTab* tab, const AiCreateOrderResult& result); // its draft is done, if any
    Task<> openResultCommercialPreview(AiWorkspaceActionResult result);

    // Offers of an order, each in a tab of its own. Whoever turns to another tab meanwhile stays there.
    Task<> openFrozenCommercialArtifact(QString orderId); // as it was issued last
    Task<> openCurrentCommercialPreview(QString orderId, std::optional<int> observedRevision = {}); // as it would be
    Task<> openCommercialOfferVersion(QString offerId, QString orderId);
    const AiCommercialOpenQuestion* openingOffer() const; // the one that is on its way to where the member is, or null
    // Of the order whose offer is in front; nothing when they could not be loaded, or nobody waits for them any more.
    Task<std::optional<AiCommercialOfferVersions>> loadCommercialOfferVersions();

    // What a card of the chat or of a draft leads to: "/orders/" and an id. Any other route is ignored.
    void openAssistantOrderRoute(const QString& route);

signals:
    void orderWanted(const QString& location);
    void newOrderWanted();
    void orderPositionWanted();

private:
    struct ChatExchange {
        QString tabId; // beside which it was asked: there it ends, whatever is in front by then
        QString messageId; // of the member
        QString text;
        bool isRemembered = true; // what is said about an offer stays out of later questions
    };
    struct OfferOpening {
        AiCommercialOpenQuestion question;
        QString tabId; // from which it was asked for
    };

    AiProductDraftTab* draftTab(const QString& id) const; // or null
    Task<> sendSupervisorChat(QString text, QString subjectOrderId);
    Task<> takeChatAnswer(AiChatResponse answer, ChatExchange exchange);
    void postChatReply(const AiChatResponse& answer, const ChatExchange& exchange);
    void postChatFailure(const ChatExchange& exchange);
    Task<> editCurrentDraft(ChatExchange exchange);
    Task<> describeInNewDraft(ChatExchange exchange);

    Task<bool> checkBeforeOrder(); // else the member has been told why not
    Task<bool> confirmUnsentWords();
    AiProductDraftTab* idleDraftTab() const; // the one in front, or null while it must not be touched
    Task<> startNewDraft(QString text);
    Task<> resumeDraft(QString text, QString rest);
    Task<std::optional<QString>> chooseProduction(QString preferredId);
    // Whoever has turned away from that tab meanwhile stays where he is. Answers the id of the new one, or nothing.
    Task<QString> openDraftTab(QString besideTabId, AiProductDraftTab::Origin origin = {});
    QString createDraftTab(const QString& besideTabId, AiProductDraftTab::Origin origin);
    Task<bool> confirmLosing(QString loss);
    QString unsentTextBeside(const QString& tabId) const;
    void setUnsentTextBeside(const QString& tabId, const QString& text);
    void clearSentText(const QString& text, const QString& tabId);
    bool keepUnanswered(const QString& text, QString tabId);
    void postTabLimitNotice();

    Task<> openCommercialArtifact(AiCommercialOpenQuestion question, QString fallbackText);
    void openArtifactTab(const AiCommercialArtifact& artifact, bool isInFront = true);

    ApiClient& api_;
    Dialogs& dialogs_;
    Notices& notices_;
    UnconfiguredSpeechProvider speech_;
    Conversation conversation_;
    AiWorkspaceTabs tabs_;
    QList<ChatExchange> exchanges_; // until they are answered
    std::optional<OfferOpening> opening_;
    QString unsentText_; // while no tab is open
    bool canChat_ = false;
    bool isOpeningTab_ = false;
};
