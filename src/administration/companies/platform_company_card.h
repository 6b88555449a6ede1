#pragma once

#include "api/company_records.h"
#include "ui/controls/card.h"
#include "ui/display/status_chip.h"

class Button;
class CopyableLabel;

enum class CompanyAction { showAccess, inviteOwner, enter };
constexpr CompanyAction companyActions[] = {
    CompanyAction::showAccess, CompanyAction::inviteOwner, CompanyAction::enter};

struct CompanyActionLook {
    QString icon, text, key; // the key begins the button's, which ends with the company's id
};
CompanyActionLook lookOf(CompanyAction action);

// "Назначен", "Ждёт активации": what has become of the owner's access.
StatusChipOptions ownerStatusOf(const CompanyRecord& company);

// One customer of the service, where a table has no room.
class PlatformCompanyCard : public Card {
    Q_OBJECT

public:
    explicit PlatformCompanyCard(const QString& companyId);

    void set(const CompanyRecord& company, const QList<CompanyAction>& offered, bool isLookingUpOwner);

signals:
    void chosen(CompanyAction action);

private:
    CopyableLabel *name_, *slug_;
    StatusChip* ownerStatus_;
    CopyableLabel* ownerEmail_;
    QList<Button*> buttons_; // as companyActions
};
