#pragma once

#include "api/api_client.h"
#include "assistant/contracts/contract.h"

#include <chrono>

// One question to the server's AI service. Its operations are a few lines around `askAi` each.
struct AiRequest {
    QString path;
    QJsonObject body;
    std::chrono::milliseconds limit; // for the whole answer
    bool mayFallBack = false; // an older server is asked for its own version of the answer
    bool storesNothing = true;
    bool isMembersWork = false; // the program stays open until the member knows what became of it
};

// The answer, checked to be that to this very question: the ids, the tab and its number that it echoes are those that
// were sent. Throws FormatError otherwise, and like every request ApiException and ConnectionError.
Task<QJsonObject> sendToAi(ApiClient& api, AiRequest request);

template <typename Answer> Task<Answer> askAi(ApiClient& api, AiRequest request)
{
    co_return readContract<Answer>(co_await sendToAi(api, std::move(request)));
}

// Whether an origin, or the context of a document, belongs to the context that was sent: the same kind, tab, number and
// conversation. Their states may differ: a turn that changed the draft answers with the new one.
bool originMatchesContext(const QJsonObject& origin, const QJsonObject& context);

// An older server does not know the version of the answer that was asked for.
bool isResponseContractRejected(const ApiReply& reply);
