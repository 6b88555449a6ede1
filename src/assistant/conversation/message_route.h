#pragma once

#include "editing/constructor_store.h"

// Who answers a message of the member.
enum class MessageFlow {
    none, // nothing was said
    chat,
    newDraft, // a tab for another window, then its first turn
    resume, // goes on with the draft at hand
    equalize, // moves the mullions, here
    question, // about the construction of the draft
    turn // changes the draft
};

struct RouteFacts {
    bool isProductMode = false; // of the active draft tab
    bool hasLiveDraft = false; // it holds a draft of this conversation and production that has not expired
    bool hasUnexpiredDraft = false; // it holds any draft that has not expired
    bool concernsOrder = false; // sent from the card of an order
};

struct MessageRoute {
    MessageFlow flow = MessageFlow::none;
    QString rest = {}; // of a resume command, without the command itself
    ConstructorMullionDistribution distribution = ConstructorMullionDistribution::equalAxis; // for `equalize`
    bool leavesProductMode = false; // further messages go to the chat until the next turn
};

MessageRoute routeOf(const QString& text, const RouteFacts& facts);
