#pragma once

#include "api/company_records.h"
#include "core/task.h"

class QWidget;

QList<CompanyMembershipRole> rolesBesidesOwner();

// Asks for another role; nothing when it stays the same.
Task<std::optional<CompanyMembershipRole>> askForRole(
    QWidget& opener, QList<CompanyMembershipRole> roles, std::optional<CompanyMembershipRole> current);
