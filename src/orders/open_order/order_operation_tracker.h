#pragma once

#include <QSet>

#include <optional>
#include <utility>

// Keeps the operations of one order page apart: any number of small ones together, or one that needs the whole order
// for itself. Each holds a token from its start to its end.
class OrderOperationTracker {
public:
    std::optional<int> tryBeginSharedOperation() { return exclusiveToken_ ? std::nullopt : std::optional(newToken()); }
    std::optional<int> tryBeginExclusiveOperation()
    {
        if (isBusy())
            return std::nullopt;
        exclusiveToken_ = newToken();
        return exclusiveToken_;
    }
    void endOperation(int token)
    {
        activeTokens_.remove(token);
        if (exclusiveToken_ == token)
            exclusiveToken_.reset();
    }
    bool isBusy() const { return !activeTokens_.isEmpty(); }

    // Moves on with every position that the editor saved: what was calculated before that is out of date.
    int epoch() const { return epoch_; }
    void bumpOperationEpoch() { ++epoch_; }

private:
    int newToken()
    {
        activeTokens_.insert(++tokenCounter_);
        return tokenCounter_;
    }

    int epoch_ = 0;
    int tokenCounter_ = 0;
    QSet<int> activeTokens_;
    std::optional<int> exclusiveToken_;
};
