#pragma once

#include "core/state.h"

// One tab beside the chat: a draft, or an offer. It owns its content, a number and what is being asked for it, which
// ends here, also while another tab is in front. The number rises with everything that changes the content, so an
// answer counts only while the number is still the one that it was asked under.
class AiWorkspaceTab : public State {
    Q_OBJECT

public:
    explicit AiWorkspaceTab(QString id, QObject* parent = nullptr) : State(parent), id_(std::move(id)) { }

    const QString& id() const { return id_; }
    virtual QString title() const = 0;
    int generation() const { return generation_; }
    bool isCurrent(int generation) const { return generation == generation_; }

    bool isInFront() const { return isInFront_; }
    void setInFront(bool isInFront) // `AiWorkspaceTabs` tells it
    {
        if (std::exchange(isInFront_, isInFront) && !isInFront)
            leave();
    }

    // The tab closes: nobody waits for what is on its way.
    virtual void cancelPendingWork() { renew(); }

    virtual bool hasUnsavedWork() const { return !unsentText_.trimmed().isEmpty(); } // that a member would miss

    const QString& unsentText() const { return unsentText_; } // in the field for messages, while this tab is in front
    void setUnsentText(const QString& text) { unsentText_ = text; }
    void clearSentText(const QString& text) // what was typed since stays
    {
        if (unsentText_.trimmed() == text)
            unsentText_.clear();
    }

protected:
    virtual void leave() { } // another tab comes to the front
    int renew() { return ++generation_; }

private:
    QString id_;
    QString unsentText_;
    int generation_ = 0;
    bool isInFront_ = false;
};
