/*
 * Shows the dialogs for company access, roles, invitations and temporary passwords over a blank
 * page. Those that need data take it from one sample operator, whose demo service answers their
 * requests. The failed and slow variants prepare that service first and then open the same access
 * dialog through accessTo.
 */
#include "administration/companies/platform_company_access_dialog.h"
#include "administration/companies/temporary_password_dialog.h"
#include "administration/people/invitation_dialog.h"
#include "administration/people/invite_link_dialog.h"
#include "administration/people/role_dialog.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"

using namespace Qt::StringLiterals;

namespace {

// Created on first use, which happens inside an opener and not while exhibits register. Later
// openers get the same object, and with it the same service.
SampleMember& platformOperator()
{
    static SampleMember member(u"operator@rivton.test"_s);
    return member;
}

CompanyRecord companyWith(const QString& id)
{
    return CompanyRecord::fromJson(platformOperator().service.data<DemoPeople>().companies.value(id));
}

// Called during static initialization for some exhibits, so it only returns a function. The id and
// rights are captured by copy because the arguments are gone by the time it runs, and the company
// is looked up only then.
Exhibit::Open accessTo(const QString& companyId, PlatformRights rights)
{
    return [=](QWidget& page) {
        const Services services = platformOperator();
        showDialog(page, new PlatformCompanyAccessDialog(services.api, companyWith(companyId), rights));
    };
}

const Exhibit wholeAccess(
    u"company-access"_s, [] { return new QWidget; },
    accessTo(u"c0000000-0000-0000-0000-000000000003"_s, {.invitations = true, .members = true, .users = true}));
const Exhibit readAccess(
    u"company-access-read"_s, [] { return new QWidget; }, accessTo(u"c0000000-0000-0000-0000-000000000004"_s, {}));
const Exhibit failedAccess(
    u"company-access-failed"_s, [] { return new QWidget; },
    [](QWidget& page) {
        // Has to be set before the dialog opens and sends its request. The path carries the same
        // company id that is opened below.
        platformOperator().service.answer("GET", u"/api/platform/companies/%1/members"_s.arg(demoLargeCompany), 503,
            QJsonObject{{u"detail"_s, u"Сервис обновляется, попробуйте через минуту"_s}});
        accessTo(demoLargeCompany, {})(page);
    });
const Exhibit slowAccess(
    u"company-access-slow"_s, [] { return new QWidget; },
    [](QWidget& page) {
        // Static, so that what hold() returns lives until the program ends; a plain local would be
        // destroyed as soon as this function returns. The hold is requested once, even if the
        // exhibit is opened again for another theme.
        static const auto held =
            platformOperator().service.hold("GET", u"/api/platform/companies/%1/members"_s.arg(demoLargeCompany));
        accessTo(demoLargeCompany, {})(page);
    });
const Exhibit temporaryPassword(
    u"temporary-password"_s, [] { return new QWidget; },
    [](QWidget& page) { openDialog(page, new TemporaryPasswordDialog(u"Мария Кузнецова"_s)); });
const Exhibit roleChoice(
    u"role-choice"_s, [] { return new QWidget; },
    [](QWidget& page) { askForRole(page, rolesBesidesOwner(), CompanyMembershipRole::measurer); });
const Exhibit invitation(
    u"invitation"_s, [] { return new QWidget; },
    [](QWidget& page) {
        const Services services = platformOperator();
        openDialog(page,
            new InvitationDialog(
                services.api, {.roles = rolesBesidesOwner(), .company = companyWith(demoLargeCompany)}));
    });
const Exhibit inviteLink(
    u"invite-link"_s, [] { return new QWidget; },
    [](QWidget& page) {
        // The token is 200 times the letter a, which makes the link long enough to test how the
        // dialog fits it.
        showInviteLink(page, u"https://app.rivton.example/invite#token="_s + QString(200, u'a'),
            {.subject = u"guest@rivton.test · Окна Поволжья"_s,
                .withLink =
                    u"Передайте сотруднику одноразовую ссылку. После закрытия окна она больше не будет показана."_s,
                .linkKey = u"platform-member-invitation-link"_s});
    });

} // namespace
