#pragma once

#include "api/api_reply.h"
#include "core/busy.h"
#include "ui/dialogs/dialog.h"

#include <functional>

// A form that invites somebody. It stays open, with all that was typed, until the server has made the invitation, and
// answers what came: the one-time link stands nowhere else.
template <typename Made> class InvitingDialog : public DialogOf<Made> {
public:
    using DialogOf<Made>::DialogOf;

    std::function<void()> onLostAnswer; // perhaps there is something new: the lists behind have to be read again
    // In its place, when somebody closes the form while a slow server is at work: the answer still brings the link.
    std::function<void(Task<Made>)> onLeftWaiting;

    void cancel() override
    {
        if (this->isBusy() && request_ && onLeftWaiting)
            onLeftWaiting(*request_);
        else if (this->isBusy() && request_)
            tellWhenEnded(*request_, onLostAnswer);
        DialogOf<Made>::cancel();
    }

protected:
    // `findEarlier` looks, after a lost answer, for what may have been made then. Its words stand in the form, and
    // nothing is sent; without any the request goes out again.
    Task<> submit(
        std::function<Task<Made>()> request, QString whatFailed, std::function<Task<QString>()> findEarlier = {})
    {
        if (this->isBusy())
            co_return;
        this->setError({});
        const std::optional<Made> made = co_await send(request, whatFailed, findEarlier);
        if (made)
            this->closeWith(*made);
        else
            this->setError(problem_);
    }

private:
    Task<std::optional<Made>> send(
        std::function<Task<Made>()> request, QString whatFailed, std::function<Task<QString>()> findEarlier)
    {
        this->setBusy(true);
        const BusyGuard busy(this, [this] { this->setBusy(false); });
        request_.reset();
        try {
            problem_ = hasLostAnswer_ && findEarlier ? co_await findEarlier() : QString();
            if (problem_.isEmpty()) {
                request_ = request();
                co_return co_await *request_;
            }
        } catch (const std::exception& failure) {
            problem_ = messageOf(failure, whatFailed);
            if (mayHaveArrived(failure))
                tellLostAnswer();
        }
        co_return std::nullopt;
    }
    static Task<> tellWhenEnded(Task<Made> request, std::function<void()> tell)
    {
        co_await allEnded(request);
        if (tell)
            tell();
    }
    void tellLostAnswer()
    {
        hasLostAnswer_ = true;
        if (onLostAnswer)
            onLostAnswer();
    }

    std::optional<Task<Made>> request_; // the newest one
    QString problem_;
    bool hasLostAnswer_ = false;
};
