#pragma once

#include <QString>

class AiAssistantController;

// What decides whether a draft may become an order, or a position of one.
struct OrderActionFacts {
    bool isBusy = false; // the assistant, with something that was said
    bool isClarificationPending = false;
    bool hasDraft = false;
    bool isDraftComplete = false; // by its words, or by hand
    bool isDraftExpired = false;
    bool isBeingConfirmed = false; // Core has not seen yet what the member sees
    bool hasConfirmedState = false;
    bool isBlockedByCore = false; // it has seen it, and refuses to build it
};

OrderActionFacts orderActionFactsOf(const AiAssistantController& assistant); // of the draft in front

bool canRunOrderActions(const OrderActionFacts& facts);
// What the member reads then; nothing while he only has to wait for an answer, or to give one.
QString orderActionBlockReason(const OrderActionFacts& facts);
