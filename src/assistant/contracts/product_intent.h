#pragma once

#include "assistant/contracts/contract.h"

// What the service understood of the member's words about a window. The client keeps it and sends it back with each
// further message.

struct AiIntentSection {
    std::optional<QString> openingType; // "fixed", "turn", "tilt", "turn_tilt"
    std::optional<QString> handleSide; // "left", "right"
};

// Which words of which message led to a value.
struct AiIntentSourceRef {
    QString field;
    QString sourceType; // always "user_text"
    QString verification; // "server_verified_current_turn", "client_transient"
    QString requestId;
    QString excerpt;
};

struct AiProductIntent {
    int contractVersion = 2;
    QString normalizerVersion;
    std::optional<QString> productType; // "window"
    std::optional<int> widthMm; // 1 to 20,000
    std::optional<int> heightMm;
    std::optional<QString> splitDirection; // "vertical", "horizontal"
    QList<double> splitRatios;
    std::optional<bool> equalSections;
    QList<AiIntentSection> sections;
    std::optional<QString> profileQuery;
    std::optional<QString> glassQuery;
    std::optional<int> glassThicknessMm;
    std::optional<bool> glassEnergySaving;
    std::optional<QString> hardwareQuery;
    std::optional<bool> hardwareMicroventPolicy; // these two since version 2
    std::optional<bool> hardwareMicrovent;
    std::optional<QString> finishQuery;
    QList<AiIntentSourceRef> sourceRefs;
};

template <> QList<Field<AiIntentSection>> Contract<AiIntentSection>::fields();
template <> QList<Field<AiIntentSourceRef>> Contract<AiIntentSourceRef>::fields();
template <> QList<Field<AiProductIntent>> Contract<AiProductIntent>::fields();
template <> bool Contract<AiProductIntent>::isConsistent(const AiProductIntent& intent);
