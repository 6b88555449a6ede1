#include "administration/people/invite_member.h"

#include "administration/people/invite_link.h"
#include "administration/people/invite_link_dialog.h"

using namespace Qt::StringLiterals;

static InviteLinkTexts linkTextsFor(const CompanyInvitation& invitation, const InvitationPlace& place)
{
    if (!place.company)
        return {.withLink = u"Передайте сотруднику эту одноразовую ссылку. Он сам задаст пароль."_s,
            .linkKey = u"member-invitation-link"_s};
    return {.subject = invitation.email + u" · "_s + place.company->name,
        .withLink = u"Передайте сотруднику одноразовую ссылку. После закрытия окна она больше не будет показана."_s,
        .withoutLink = u"Сотрудник добавлен в список ожидающих активации."_s,
        .linkKey = u"platform-member-invitation-link"_s};
}

static Task<> showInvitation(
    QWidget& opener, ApiClient& api, QPointer<PeopleState> state, InvitationPlace place, CompanyInvitation invitation)
{
    if (state)
        state->reload(); // behind the link, which waits for nothing
    const QString link = buildInviteLink(api.baseUrl(), invitation.token, invitation.inviteUrl);
    const InviteLinkTexts texts = linkTextsFor(invitation, place);
    if (!link.isEmpty() || !texts.withoutLink.isEmpty())
        co_await showInviteLink(opener, link, texts);
}

// The form was closed before a slow server answered. Wherever the member has gone since: there is no other copy.
static Task<> showLateInvitation(QWidget& window, ApiClient& api, QPointer<PeopleState> state, InvitationPlace place,
    Task<Invited<CompanyInvitation>> late)
{
    QString problem;
    try {
        const Invited<CompanyInvitation> invited = co_await late;
        if (invited.made)
            co_return co_await showInvitation(window, api, state, place, *invited.made);
        problem = invited.foundText;
    } catch (const std::exception& failure) {
        problem = messageOf(failure, u"Не удалось создать приглашение"_s);
    }
    if (!state)
        co_return;
    emit state->told(problem, true);
    state->reload();
}

Task<> inviteMember(QWidget& screen, ApiClient& api, PeopleState& state, InvitationPlace place)
{
    auto* dialog = new InvitationDialog(api, place);
    dialog->onLostAnswer = [state = QPointer(&state)] {
        if (state)
            state->reload();
    };
    dialog->onLeftWaiting = [=, &api, &window = *screen.window(), state = QPointer(&state)](
                                const Task<Invited<CompanyInvitation>>& late) {
        showLateInvitation(window, api, state, place, late);
    };
    if (const std::optional<CompanyInvitation> invitation = co_await openDialog(screen, dialog))
        co_await showInvitation(screen, api, &state, place, *invitation);
}
