#pragma once

#include "api/company_records.h"
#include "ui/controls/card.h"
#include "ui/display/status_chip.h"

class Button;
class CopyableLabel;

enum class CompanyRowAction { showAccess, inviteOwner, enter };
constexpr CompanyRowAction companyActions[] = {
    CompanyRowAction::showAccess, CompanyRowAction::inviteOwner, CompanyRowAction::enter};

struct CompanyActionLook {
    QString icon, text, key; // the key begins the button's, which ends with the company's id
};
CompanyActionLook lookOf(CompanyRowAction action);

// "Назначен", "Ждёт активации": what has become of the owner's access.
StatusChipOptions ownerStatusOf(const CompanyRecord& company);

// One customer of the service, where a table has no room.
class PlatformCompanyCard : public Card {
    Q_OBJECT

public:
    explicit PlatformCompanyCard(const QString& companyId);

    void set(const CompanyRecord& company, const QList<CompanyRowAction>& offered, bool isLookingUpOwner);

signals:
    void chosen(CompanyRowAction action);

private:
    CopyableLabel *name_, *slug_;
    StatusChip* ownerStatus_;
    CopyableLabel* ownerEmail_;
    QList<Button*> buttons_; // as companyActions
};
