#pragma once

#include <QString>

// Who is asking, fixed for the whole run. It travels with every request.
struct ClientInfo {
    QString version = QStringLiteral("0.0.0");
    QString build = QStringLiteral("0");
    QString platform = QStringLiteral("unknown");
    QString deviceName; // empty: the header is left out
};

ClientInfo currentClientInfo(); // of this build on this computer
QString deviceNameFromHostName(const QString& hostName); // headers carry ASCII only; empty when nothing is left

// 1.4.2+57
inline QString clientVersionLabel(const ClientInfo& info)
{
    return info.version + u'+' + info.build;
}

// The address that was set when the program was built, without a slash at its end. Throws std::runtime_error when a
// Windows release was built for anything but the production server.
QString apiBaseUrl();
QString apiBaseUrl(const QString& setting, bool windowsRelease);
QString productionBaseUrl();
QString developmentBaseUrl(); // where the demo service listens
