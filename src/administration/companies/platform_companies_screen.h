#pragma once

#include "administration/companies/platform_companies_state.h"
#include "administration/companies/platform_company_card.h"
#include "ui/navigation.h"
#include "ui/services.h"

class DataTable;
class FloatingButton;
class LazyRows;
class LoadView;
class QStackedWidget;

// The home of the platform's operators: all customers, and the ways into them.
class PlatformCompaniesScreen : public Page {
    Q_OBJECT

public:
    explicit PlatformCompaniesScreen(const Services& services);
    void seenAgain() override { state_.readAgain(); }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildTable();
    void refresh();
    void showRows();
    QList<CompanyRowAction> offeredActions() const;
    void perform(CompanyRowAction action, const QString& companyId);
    std::function<void()> reloading();

    Task<> createCompanyFromList();
    void openCompanyAccessDialog(const QString& companyId);
    Task<> openOwnerAccessDialog(QString companyId);
    Task<> startSupportSession(QString companyId);

    Services services_;
    PlatformCompaniesState state_;
    QHash<QString, QString> refusedReasons_; // for entering a company, by its id: nobody writes them twice
    DataTable* table_;
    LazyRows* cards_;
    QStackedWidget* lists_;
    LoadView* view_;
    FloatingButton* create_;
};
