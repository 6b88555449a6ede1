/*
 * Asks the server for the newest Windows release, compares it with the running client and turns
 * the result into one status that the views read again after changed(). A successful check stores
 * the manifest first and derives critical, available or current from it. The manifest outlives a
 * later failed check, so incompatibility still holds while the status says checking or
 * unavailable. A download is handed to the system's URL opener, and only when its link passes
 * isClientDownload().
 */
#include "app/updates/client_update.h"

#include "core/text.h"

#include <QDesktopServices>
#include <QUrl>

using namespace Qt::StringLiterals;

ClientReleaseManifest ClientReleaseManifest::fromJson(const QJsonObject& json)
{
    // A version that is absent or null reads as 0.0.0, so a reply without a minimum locks nobody
    // out.
    const auto versionOf = [&json](QStringView key) {
        const QJsonValue version = json.value(key);
        return version.isUndefined() || version.isNull() ? u"0.0.0"_s : textOf(version);
    };
    return {.latestVersion = versionOf(u"latest_version"),
        .latestBuild = parseIntOrZero(textOf(json, u"latest_build")),
        .minimumSupportedVersion = versionOf(u"minimum_supported_version"),
        .minimumSupportedBuild = parseIntOrZero(textOf(json, u"minimum_supported_build")),
        .url = textOf(json, u"url"),
        .description = textOf(json, u"description")};
}

static QList<int> numbersOf(const QString& version)
{
    // "1.4.2-beta+7" is cut at the "-" and gives 1, 4, 2. Without either mark the whole text is
    // split.
    const auto end = std::ranges::find_if(version, [](QChar letter) { return letter == u'-' || letter == u'+'; });
    QList<int> numbers;
    for (const QString& part : version.left(end - version.begin()).split(u'.'))
        numbers.append(parseIntOrZero(part));
    return numbers;
}

int compareClientVersions(const QString& version, int build, const QString& otherVersion, int otherBuild)
{
    const QList<int> numbers = numbersOf(version);
    const QList<int> others = numbersOf(otherVersion);
    // value(i) gives 0 past the end of a list, so "1.2" equals "1.2.0". Parts compare as numbers:
    // 1.10 is newer than 1.9. The build decides only between equal versions.
    for (int i = 0; i < std::max(numbers.size(), others.size()); ++i)
        if (numbers.value(i) != others.value(i))
            return numbers.value(i) < others.value(i) ? -1 : 1;
    return build == otherBuild ? 0 : build < otherBuild ? -1 : 1;
}

Task<> UpdateController::checkForClientUpdate(bool resetDismissal)
{
    if (api_.clientInfo().platform != "windows"_L1) {
        setStatus(ClientUpdateStatus::current);
        co_return;
    }
    // A dismissal outlasts an ordinary check and is lifted only on request.
    isDismissed_ = isDismissed_ && !resetDismissal;
    downloadProblem_.clear();
    setStatus(ClientUpdateStatus::checking);
    try {
        const ApiReply reply = co_await api_.send(
            {.path = u"/api/client-releases/windows"_s, .headers = api_.clientInfoHeaders(), .timeout = timeout});
        api_.checkApiResponse(reply, false);
        // Reached only with an accepted reply: a throw before this leaves the former manifest in
        // place.
        manifest_ = ClientReleaseManifest::fromJson(responseObject(reply));
    } catch (const std::exception&) {
        setStatus(ClientUpdateStatus::unavailable);
        co_return;
    }
    // The minimum comes first: 1.0.0 is behind both a minimum of 1.2.0 and a newest 1.5.0, and
    // must end as critical.
    if (isIncompatible())
        setStatus(ClientUpdateStatus::critical);
    else if (isOlderThan(manifest_->latestVersion, manifest_->latestBuild))
        setStatus(ClientUpdateStatus::available);
    else
        setStatus(ClientUpdateStatus::current);
}

bool UpdateController::isOlderThan(const QString& version, int build) const
{
    const ClientInfo& client = api_.clientInfo();
    return compareClientVersions(client.version, parseIntOrZero(client.build), version, build) < 0;
}

bool UpdateController::isIncompatible() const
{
    return manifest_ && isOlderThan(manifest_->minimumSupportedVersion, manifest_->minimumSupportedBuild);
}

void UpdateController::dismissUpdateBanner()
{
    // A critical update cannot be put off this way.
    if (status_ != ClientUpdateStatus::available)
        return;
    isDismissed_ = true;
    emit changed();
}

bool isClientDownload(const QString& link)
{
    // The whole host has to match, so a subdomain of the download host is refused too.
    const QUrl url(link, QUrl::StrictMode);
    return url.isValid() && url.scheme() == "https"_L1 && url.host() == QLatin1StringView(RIVTON_DOWNLOAD_HOST);
}

// A link to another host is never opened from here. The member may know it, and has no other way out of an old version.
void UpdateController::openClientDownload()
{
    const QString link = manifest_ ? manifest_->url.trimmed() : QString();
    const bool isOpened = isClientDownload(link) && QDesktopServices::openUrl(QUrl(link));
    downloadProblem_ = isOpened ? QString()
        : link.isEmpty() ? u"Не удалось открыть загрузку: сервер не сообщил её адрес."_s
                         : u"Не удалось открыть загрузку. Откройте её в браузере: "_s + link;
    emit changed();
}

void UpdateController::setStatus(ClientUpdateStatus status)
{
    // Emits even when the status stays the same, since the manifest or the dismissal may have
    // changed beside it.
    status_ = status;
    emit changed();
}
