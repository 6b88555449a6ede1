#include "api/client_info.h"

#include <QRegularExpression>
#include <QSysInfo>

#include <stdexcept>

using namespace Qt::StringLiterals;

ClientInfo currentClientInfo()
{
    // The server knows this client as its Windows one, also while it is tried out elsewhere.
    return {.version = QStringLiteral(RIVTON_VERSION),
        .build = QStringLiteral(RIVTON_BUILD_NUMBER),
        .platform = u"windows"_s,
        .deviceName = deviceNameFromHostName(QSysInfo::machineHostName())};
}

QString deviceNameFromHostName(const QString& hostName)
{
    static const QRegularExpression others(u"[^A-Za-z0-9._ -]"_s);
    return QString(hostName).remove(others).trimmed().left(64);
}

QString apiBaseUrl()
{
#if defined(Q_OS_WIN) && defined(NDEBUG)
    constexpr bool isWindowsRelease = true;
#else
    constexpr bool isWindowsRelease = false;
#endif
    return apiBaseUrl(QStringLiteral(RIVTON_API_BASE_URL), isWindowsRelease);
}

QString apiBaseUrl(const QString& setting, bool windowsRelease)
{
    QString url = setting.trimmed();
    while (url.endsWith(u'/'))
        url.chop(1);
    if (windowsRelease && url != productionBaseUrl())
        throw std::runtime_error(
            (u"Windows release требует RIVTON_API_BASE_URL="_s + productionBaseUrl()).toStdString());
    return url.isEmpty() ? developmentBaseUrl() : url;
}

QString productionBaseUrl()
{
    return QStringLiteral(RIVTON_PRODUCTION_URL);
}

QString developmentBaseUrl()
{
    return u"http://127.0.0.1:8001"_s;
}
