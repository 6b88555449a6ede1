#pragma once

#include "api/api_client.h"
#include "api/lost_answer.h"
#include "core/busy.h"
#include "ui/dialogs/sending_dialog.h"

#include <functional>

// As these forms name what they send.
inline const FieldLabels labelsOfInvitations{{QStringLiteral("email"), QStringLiteral("Email")},
    {QStringLiteral("full_name"), QStringLiteral("ФИО")}, {QStringLiteral("phone"), QStringLiteral("Телефон")},
    {QStringLiteral("role"), QStringLiteral("Роль")}, {QStringLiteral("name"), QStringLiteral("Название")},
    {QStringLiteral("slug"), QStringLiteral("Короткий код")}, {QStringLiteral("owner_email"), QStringLiteral("Email")},
    {QStringLiteral("owner_full_name"), QStringLiteral("ФИО")},
    {QStringLiteral("owner_phone"), QStringLiteral("Телефон")}};

// Somebody who is invited, or a company with its owner. All of this may outlive the form.
template <typename Made> struct Invitation {
    QString name; // tells it from the others
    std::function<Task<Made>()> send;
    // What an attempt without an answer may have made, in words; empty: nothing. Without it the request may go out
    // again.
    std::function<Task<QString>()> findEarlier = {};
};

// The answer of the server or, when it was lost, what is there without it. The one-time link stands in the answer only.
template <typename Made> struct Invited {
    std::optional<Made> made;
    QString foundText = {};
};

// Over all forms of the session: whoever closes one and opens another invites nobody twice.
template <typename Made> struct InvitationAttempts {
    std::shared_ptr<Unanswered<Invited<Made>>> earlier = std::make_shared<Unanswered<Invited<Made>>>();
    std::optional<Task<>> underWay = {}; // until its end
};
template <typename Made> struct AllInvitationAttempts {
    QHash<QString, std::shared_ptr<InvitationAttempts<Made>>> byName;
};

template <typename Made> Task<Invited<Made>> sendInvitation(Invitation<Made> invitation)
{
    co_return Invited<Made>{.made = co_await invitation.send()};
}

template <typename Made> Task<std::optional<Invited<Made>>> findInvitation(Invitation<Made> invitation)
{
    const QString text = co_await invitation.findEarlier();
    co_return text.isEmpty() ? std::nullopt : std::optional(Invited<Made>{.made = {}, .foundText = text});
}

template <typename Made> Task<Invited<Made>> inviteOnce(ApiClient& api, Invitation<Made> invitation)
{
    if (!invitation.findEarlier)
        co_return co_await sendInvitation(invitation);
    auto& kept = api.memory<AllInvitationAttempts<Made>>()->byName[invitation.name];
    if (!kept)
        kept = std::make_shared<InvitationAttempts<Made>>();
    const std::shared_ptr<InvitationAttempts<Made>> attempts = kept;
    const auto find = [invitation] { return findInvitation(invitation); };
    while (attempts->underWay && !attempts->underWay->isReady()) { // that of a form which was closed meanwhile
        const Task<> ended = *attempts->underWay;
        co_await ended;
        attempts->earlier->find = find;
    }
    const Task<Invited<Made>> attempt = answerOrFound<Invited<Made>>(
        api, attempts->earlier, [invitation] { return sendInvitation(invitation); }, find);
    attempts->underWay = allEnded(attempt);
    const Invited<Made> invited = co_await attempt;
    if (!invited.made)
        attempts->earlier->find = find; // until it is revoked
    co_return invited;
}

// What a form that was closed meanwhile has made, if anything; `onEnded` comes first, whatever became of it.
template <typename Made>
Task<> showLate(QWidget& window, Task<Invited<Made>> late, std::function<void()> onEnded,
    std::function<void(QWidget& window, const Made&)> show)
{
    co_await allEnded(late);
    onEnded();
    try {
        if (const Invited<Made> invited = co_await late; invited.made)
            show(window, *invited.made);
    } catch (const std::exception&) { // the lists tell
    }
}

// A form that invites somebody. It stays open, with all that was typed, until the server has made the invitation, and
// answers what came.
template <typename Made> class InvitingDialog : public DialogOf<Made> {
public:
    using DialogOf<Made>::DialogOf;

    std::function<void()> onLostAnswer; // perhaps there is something new: the lists behind have to be read again
    // In its place, when somebody closes the form while a slow server is at work: the answer still brings the link, of
    // which there is no other copy.
    std::function<void(Task<Invited<Made>>)> onLeftWaiting;

    void cancel() override
    {
        if (this->isBusy() && request_ && onLeftWaiting)
            onLeftWaiting(*request_);
        DialogOf<Made>::cancel();
    }

protected:
    Task<> submit(ApiClient& api, Invitation<Made> invitation, QString whatFailed)
    {
        if (this->isBusy())
            co_return;
        this->setError({});
        const Invited<Made> invited = co_await send(api, std::move(invitation), whatFailed);
        if (invited.made)
            co_return this->closeWith(*invited.made);
        this->setError(invited.foundText);
        showRefusedFields(*this, refused_);
    }

private:
    Task<Invited<Made>> send(ApiClient& api, Invitation<Made> invitation, QString whatFailed)
    {
        this->setBusy(true);
        const BusyGuard busy(this, [this] { this->setBusy(false); });
        refused_.clear();
        request_ = namingFields(inviteOnce(api, std::move(invitation)), labelsOfInvitations);
        QString problem;
        bool isAnswered = true;
        try {
            const Invited<Made> invited = co_await *request_;
            if (invited.made)
                co_return invited;
            problem = invited.foundText;
            isAnswered = false;
        } catch (const std::exception& failure) {
            problem = messageOf(failure, whatFailed);
            refused_ = refusedFieldsOf(failure);
            isAnswered = !mayHaveArrived(failure);
        }
        if (!isAnswered && onLostAnswer)
            onLostAnswer();
        co_return Invited<Made>{.made = {}, .foundText = problem};
    }

    std::optional<Task<Invited<Made>>> request_; // the newest one
    QList<RefusedField> refused_;
};
