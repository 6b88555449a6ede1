#pragma once

#include "demo/catalogs/catalogs.h"

// The company's AI service. It understands a handful of words by plain patterns: enough to walk every road of the
// assistant, and easy to foresee. Its answers are written by hand, so that they check the client's tables.

// What a message says about a window, merged into the intent that the client holds (empty at first).
struct DemoReading {
    QJsonObject intent;
    QStringList changed; // members: "width_mm"; empty: nothing was understood
    QStringList summaries; // "Ширина 1300 мм"
};
DemoReading readWindowWords(
    const DemoCatalogs& catalogs, const QString& text, const QJsonObject& intent, const QString& requestId);

// The ids and choices that a question about a draft comes with.
struct DemoDraftScope {
    QString draftId;
    QString conversationId;
    QString productionId;
    QJsonArray selections; // {field, candidate_id}
};
QJsonObject demoDraft(const DemoCatalogs& catalogs, const DemoDraftScope& scope, const QJsonObject& intent);
QJsonObject demoOrigin(const QJsonObject& context, const QJsonObject& draft); // after an answer with this draft
QString demoFingerprint(const QJsonValue& value); // SHA-256 of a value's text

void addAssistantOperations(DemoService& service);
void addDraftTurns(DemoService& service);
void addSupervisorChat(DemoService& service);
