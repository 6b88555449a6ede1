#include "administration/companies/platform_companies_screen.h"

#include "administration/companies/company_creation_dialog.h"
#include "administration/companies/owner_access_dialog.h"
#include "administration/companies/platform_company_access_dialog.h"
#include "administration/companies/support_session_dialog.h"
#include "api/access_rules.h"
#include "ui/controls/floating_button.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/toast.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"
#include "ui/lists/lazy_rows.h"
#include "ui/pages/load_view.h"
#include "ui/pages/page_bar.h"
#include "ui/pages/shell_menu.h"

#include <QStackedWidget>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr int leastTableWidth = 1200; // of the page

PlatformCompaniesScreen::PlatformCompaniesScreen(const Services& services)
    : services_(services), state_(services.api, services.session),
      table_(new DataTable({.columns = {{.title = u"Компания"_s, .share = 3}, {.title = u"Руководитель"_s, .share = 2},
                                {.title = u"Действия"_s, .width = 400}},
          .rowHeight = 72,
          .mostRowsHeight = QWIDGETSIZE_MAX / 2})),
      cards_(new LazyRows({.padding = {24, 16, 24, FloatingButton::room}})), lists_(new QStackedWidget),
      view_(new LoadView(lists_, Reload::keepsContentUntilFailure)),
      create_(new FloatingButton(this, u"add_business"_s, u"Добавить компанию"_s))
{
    lists_->addWidget(buildTable());
    lists_->addWidget(cards_);
    auto* bar = new PageBar(u"Компании"_s);
    bar->setLeading(buildShellMenuButton());
    auto* reload = new IconButton({.icon = u"refresh"_s, .hint = u"Обновить"_s});
    bar->addAction(reload);
    QVBoxLayout* column = columnIn(this, 0);
    column->addWidget(bar);
    column->addWidget(view_, 1);
    view_->setErrorLook(
        {.icon = u"cloud_off"_s, .title = u"Не удалось загрузить компании"_s, .buttonText = u"Повторить"_s});

    connect(reload, &IconButton::clicked, &state_, &PlatformCompaniesState::reloadPlatformCompanies);
    connect(view_, &LoadView::retried, &state_, &PlatformCompaniesState::reloadPlatformCompanies);
    connect(view_, &LoadView::emptyPressed, this, &PlatformCompaniesScreen::createCompanyFromList);
    connect(setElementKey(create_, u"create-company-button"_s), &FloatingButton::clicked, this,
        &PlatformCompaniesScreen::createCompanyFromList);
    connect(&state_, &PlatformCompaniesState::changed, this, &PlatformCompaniesScreen::refresh);
    connect(&services_.session, &SessionController::changed, this, &PlatformCompaniesScreen::refresh);
    state_.reloadPlatformCompanies();
    refresh();
}

QWidget* PlatformCompaniesScreen::buildTable()
{
    table_->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Maximum); // as high as its rows, or scrolls
    connect(table_, &DataTable::buttonPressed, this, [this](const QString& id, const QString& name) {
        for (const CompanyRowAction action : companyActions)
            if (lookOf(action).key == name)
                perform(action, id);
    });
    auto* place = new QWidget;
    QVBoxLayout* column = columnIn(place, 0, {24, 16, 24, FloatingButton::room});
    column->addWidget(table_);
    column->addStretch(1);
    return place;
}

void PlatformCompaniesScreen::resizeEvent(QResizeEvent* /*event*/)
{
    lists_->setCurrentIndex(width() >= leastTableWidth ? 0 : 1);
}

void PlatformCompaniesScreen::refresh()
{
    const bool canManage = canManagePlatformCompanies(services_.session.state());
    const bool offersFirst = state_.companies().isEmpty() && !state_.isLoading() && state_.errorText().isEmpty();
    create_->setVisible(canManage && !offersFirst);
    view_->setEmpty({.icon = u"apartment"_s,
        .title = u"Компаний пока нет"_s,
        .text = canManage ? u"Добавьте первую компанию и передайте ссылку её руководителю."_s : QString(),
        .buttonText = canManage ? u"Добавить компанию"_s : QString(),
        .buttonIcon = u"add_business"_s,
        .isMainButton = true});
    showRows();
    view_->show(state_.isLoading(), state_.errorText(), state_.companies().isEmpty());
}

QList<CompanyRowAction> PlatformCompaniesScreen::offeredActions() const
{
    const SessionState& session = services_.session.state();
    QList<CompanyRowAction> offered{CompanyRowAction::showAccess};
    if (canManagePlatformCompanies(session))
        offered << CompanyRowAction::inviteOwner;
    if (canEnterSupportSession(session))
        offered << CompanyRowAction::enter;
    return offered;
}

void PlatformCompaniesScreen::showRows()
{
    const QList<CompanyRowAction> offered = offeredActions();
    table_->show(tableRowsOf(state_.companies(), &CompanyRecord::id, [this, offered](const CompanyRecord& company) {
        QList<TableButton> buttons;
        for (const CompanyRowAction action : offered) {
            const CompanyActionLook look = lookOf(action);
            buttons.append({.name = look.key,
                .icon = look.icon,
                .text = look.text,
                .elementKey = look.key + company.id,
                .isBusy = action == CompanyRowAction::inviteOwner && state_.isLookingUpOwner(company.id)});
        }
        return TableRow{
            .cells = {{.text = company.name, .detail = company.slug, .lines = 2, .weight = Weight::medium},
                {.detail = company.ownerEmailMasked, .chip = ownerStatusOf(company)}, {.buttons = buttons}}};
    }));
    const auto make = [this](const CompanyRecord& company) {
        auto* card = new PlatformCompanyCard(company.id);
        connect(card, &PlatformCompanyCard::chosen, this,
            [this, id = company.id](CompanyRowAction action) { perform(action, id); });
        return card;
    };
    cards_->show(rowsOf(state_.companies(), &CompanyRecord::id, make,
        [this, offered](PlatformCompanyCard* card, const CompanyRecord& one) {
            card->set(one, offered, state_.isLookingUpOwner(one.id));
        }));
}

void PlatformCompaniesScreen::perform(CompanyRowAction action, const QString& companyId)
{
    if (action == CompanyRowAction::showAccess)
        openCompanyAccessDialog(companyId);
    else if (action == CompanyRowAction::inviteOwner)
        openOwnerAccessDialog(companyId);
    else
        startSupportSession(companyId);
}

std::function<void()> PlatformCompaniesScreen::reloading()
{
    return [self = QPointer(this)] {
        if (self)
            self->state_.reloadPlatformCompanies();
    };
}

Task<> PlatformCompaniesScreen::createCompanyFromList()
{
    const auto made = co_await showCompanyCreationDialog(*this, services_.api, reloading());
    if (!made)
        co_return;
    state_.reloadPlatformCompanies(); // behind the link, which waits for nothing
    co_await showOwnerInvitationLink(*this, services_.api, made->company.name, made->invitationToken, made->inviteUrl);
}

void PlatformCompaniesScreen::openCompanyAccessDialog(const QString& companyId)
{
    showDialog(*this,
        new PlatformCompanyAccessDialog(
            services_.api, state_.companyOf(companyId), PlatformRights::of(services_.session.state())));
}

Task<> PlatformCompaniesScreen::openOwnerAccessDialog(QString companyId)
{
    if (state_.isLookingUpOwner(companyId))
        co_return;
    const CompanyRecord company = state_.companyOf(companyId);
    const auto found = co_await state_.findOwnerInvitation(companyId);
    if (!found.problem.isEmpty()) {
        showSnackBar(*this, found.problem, true);
        co_return;
    }
    const auto invitation = co_await showOwnerAccessDialog(*this, services_.api, company, found.waiting, reloading());
    if (!invitation)
        co_return;
    state_.reloadPlatformCompanies();
    co_await showOwnerInvitationLink(*this, services_.api, company.name, invitation->token, invitation->inviteUrl);
}

// Whoever has got in stands on the home page of the new session by then, and this page has gone.
Task<> PlatformCompaniesScreen::startSupportSession(QString companyId)
{
    if (!co_await services_.session.confirmEnd(u"Продолжить"_s))
        co_return;
    const auto request =
        co_await showSupportSessionDialog(*this, state_.companyOf(companyId), refusedReasons_.value(companyId));
    if (!request)
        co_return;
    const std::optional<QString> failure =
        co_await services_.session.enterSupportSession(companyId, request->currentPassword, request->reason);
    if (!failure)
        co_return;
    refusedReasons_.insert(companyId, request->reason);
    showSnackBar(*this, *failure, true);
}
