#pragma once

#include <QString>

// Who is asking, fixed for the whole run. It travels with every request.
struct ClientInfo {
    QString version = QStringLiteral("0.0.0");
    QString build = QStringLiteral("0");
    QString platform = QStringLiteral("unknown");
    QString deviceName; // empty: the header is left out
};

// 1.4.2+57
inline QString clientVersionLabel(const ClientInfo& info)
{
    return info.version + u'+' + info.build;
}
