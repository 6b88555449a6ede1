#pragma once

#include "construction/construction.h"
#include "demo/catalogs/catalogs.h"

// The company's AI service. It understands a handful of words by plain patterns: enough to walk every road of the
// assistant, and easy to foresee. Its answers are written by hand, so that they check the client's tables.

// What a message says about a window, merged into the intent that the client holds (empty at first).
struct DemoReading {
    QJsonObject intent;
    QStringList changed; // members: "width_mm"; empty: nothing was understood
    QStringList summaries; // "Ширина 1300 мм"
    QStringList missed; // what is not in the catalogs, and what is there instead
};
DemoReading readWindowWords(const DemoCatalogs& catalogs, const QJsonObject& question);
QString demoQuestionAbout(const QString& text); // where a drawing alone would be the wrong answer; or nothing

// The ids and choices that a question about a draft comes with.
struct DemoDraftScope {
    QString draftId;
    QString conversationId;
    QString productionId;
    QJsonArray selections; // {field, candidate_id}
};
DemoDraftScope demoDraftScope(const QJsonObject& question);
QJsonObject demoDraft(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent);
QJsonObject demoOrigin(const QJsonObject& context, const QJsonObject& draft); // after an answer with this draft
QString demoFingerprint(const QJsonValue& value); // SHA-256 of a value's text
// The position that a draft would become in a new order, with its price; throws FormatError while the draft has no
// preview.
QJsonObject demoPositionOf(DemoService& service, const QJsonObject& draft);

struct DemoAssistant {
    bool isOld = false; // it does not know the newest drafts yet, and refuses to answer with them
};
// An operation on a draft. Its answer holds the draft in the version that the question asks for.
using DemoDraftOperation = std::function<QJsonObject(const DemoCatalogs&, const QJsonObject& question)>;
void onDraft(DemoService& service, const QString& name, DemoDraftOperation operation);

QJsonObject demoCalculation(DemoService& service, const QJsonObject& question); // the card with its price

// A construction as the calculator ("Core") takes it. Nothing is kept of it: each question brings it along.
struct DemoWorkspace {
    QJsonObject candidate; // Core's version: sizes are whole millimetres
    QString fingerprint; // of that version, also when the client sends it back
    Construction construction;
    QJsonObject readiness; // "status": "ready", "review", "blocked"; "reasons"
    QJsonArray issues; // the reasons, and what is worth knowing
};
// Throws FormatError when nothing can be understood.
DemoWorkspace demoWorkspace(const DemoCatalogs& catalogs, const QJsonObject& replacement);
// After an answer about a construction that Core has confirmed.
QJsonObject demoWorkspaceOrigin(const QJsonObject& context, const QString& stateFingerprint, const QString& workspace);

// Blocks of the chat; nothing when the text asks for something else.
std::optional<QJsonArray> answerAboutOrders(DemoService& service, const DemoMember& member, const QString& text);

void addAssistantOperations(DemoService& service);
void addDraftTurns(DemoService& service);
void addDraftButtons(DemoService& service); // the choice between candidates, the calculation
void addSupervisorChat(DemoService& service);
void addWorkspaceCore(DemoService& service);
void addDraftOrders(DemoService& service); // drafts become orders, and positions of orders
void addCommercialArtifacts(DemoService& service);
// Opens the offer that a message asks for, or leads to where one is issued. Empty: it asks for something else.
QJsonArray answerAboutOffers(DemoService& service, const DemoRequest& request);
