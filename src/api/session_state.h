#pragma once

#include "api/company_records.h"

// Who is signed in, for which company, and whether that is still being worked out. The access rules read it.
struct SessionState {
    bool isLoading = false;
    bool isAuthenticated = false;
    QJsonObject me; // the whole answer about the member; empty: none
    std::optional<CompanyContext> company;
    QString message = {}; // for the sign-in screen: why the member was signed out

    bool operator==(const SessionState&) const = default;
};
