#pragma once

#include "api/company_records.h"

// Who is signed in, for which company, and whether that is still being worked out. The access rules read it.
struct SessionState {
    bool isLoading = false;
    bool isAuthenticated = false;
    QJsonObject me; // the whole answer about the member; empty: none
    std::optional<CompanyContext> company;
    QString message = {}; // for the sign-in screen: why the member was signed out
    bool isGoodNews = false; // the message says what went well
    bool canRestore = false; // the last session could not be checked and is still stored: trying again may open it

    bool operator==(const SessionState&) const = default;
};
