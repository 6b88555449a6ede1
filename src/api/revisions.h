#pragma once

#include "api/api_reply.h"

#include <QHash>

std::optional<int> readRevision(const QJsonObject& json); // its member "revision"

// The owner of each order's revision: every answer that carries one raises it here. The server refuses a write that
// names an older one, for a colleague may have saved in between.
//
// A command ("next stage") names the highest one. Whoever changes what he shows (a quantity, a form) names the revision
// of what he shows, so that nothing of a colleague's is overwritten unseen.
class Revisions {
public:
    int remember(const QString& entityKey, int revision); // answers the one now in force: it never goes backwards
    std::optional<int> of(const QString& entityKey) const;
    // Notes the revision of an answer, from the object or else its entity tag, and writes it into an object without
    // one.
    QJsonObject apply(const QString& entityKey, QJsonObject json, const ApiReply* reply = nullptr);

    // A write of ours that named `from` has made `to`: nobody else saved in between.
    void noteOwnWrite(const QString& entityKey, std::optional<int> from, std::optional<int> to);
    // What was read at `shown` and has since been changed by ourselves only is as good as new. Without this a member
    // would read that a colleague was faster when it was he.
    std::optional<int> afterOwnWrites(const QString& entityKey, std::optional<int> shown) const;

    void forget() { known_.clear(); }

private:
    struct Known {
        int highest = 0;
        QHash<int, int> ownSteps; // from one revision to the next
    };
    QHash<QString, Known> known_;
};
