#include "catalog_data/profile_drawings.h"

using namespace Qt::StringLiterals;

namespace {

struct DrawingMemory {
    QHash<QString, Task<QString>> drawings; // known, or under way
};

bool isSameServer(const QUrl& one, const QUrl& other)
{
    const auto portOf = [](const QUrl& url) { return url.port(url.scheme() == "https"_L1 ? 443 : 80); };
    return one.scheme() == other.scheme() && one.host() == other.host() && portOf(one) == portOf(other);
}

// The catalog may name any address. What says who the member is goes to the company's server only, and nothing that
// another host answers may touch the session.
Task<ApiReply> fetchNamedAddress(ApiClient& api, QUrl url)
{
    if (url.scheme() != "https"_L1 && url.scheme() != "http"_L1)
        throw FormatError(u"Чертёж профиля не открывается"_s);
    if (isSameServer(url, api.urlOf({}))) {
        const ApiReply reply = co_await api.send({.headers = api.sessionHeaders(), .url = url});
        api.checkApiResponse(reply);
        co_return reply;
    }
    const ApiReply reply = co_await api.send({.longest = 10'000'000, .url = url});
    if (reply.status < 200 || reply.status > 299)
        throw ApiException(reply.status, apiErrorMessage(reply), apiErrorDetail(reply));
    co_return reply;
}

Task<QString> readDrawing(ApiClient& api, QString reference)
{
    const int session = api.authContextGeneration();
    const ApiReply reply = co_await fetchNamedAddress(api, api.urlOf({}).resolved(QUrl(reference)));
    api.ensureGeneration(session);
    const QByteArray type = reply.header("content-type").split(';').first().trimmed().toLower();
    if (!type.startsWith("image/"))
        throw FormatError(u"Сервер вернул неподдерживаемый формат чертежа профиля"_s);
    co_return QString::fromLatin1("data:" + type + ";base64," + reply.body.toBase64());
}

} // namespace

Task<QString> fetchProfileDrawing(ApiClient& api, ProfileCatalogElement element)
{
    if (const QString known = element.drawingDataUrl.trimmed(); !known.isEmpty())
        co_return known;
    const QString reference = element.drawingRef.trimmed();
    if (reference.isEmpty())
        co_return QString();
    const auto memory = api.memory<DrawingMemory>();
    const QString key = reference + u'|' + element.drawingVersion;
    const auto known = memory->drawings.constFind(key);
    const auto drawing = known != memory->drawings.constEnd() ? *known : readDrawing(api, reference);
    memory->drawings.insert(key, drawing);
    try {
        co_return co_await drawing;
    } catch (...) {
        memory->drawings.remove(key); // the next one who looks asks again
        throw;
    }
}
