#include "documents/pdf_requests.h"

#include "core/text.h"

using namespace Qt::StringLiterals;

Task<DownloadedFile> fetchPdf(
    ApiClient& api, QString path, QJsonValue body, QString defaultName, std::chrono::milliseconds longest)
{
    const bool hasBody = !body.isUndefined() && !body.isNull();
    const ApiReply reply = co_await api.send({.method = hasBody ? "POST" : "GET",
        .path = path,
        .headers = hasBody ? api.sessionHeaders() : api.authHeadersWithoutContentType(),
        .body = hasBody ? encodeJson(body) : QByteArray(),
        .timeout = longest,
        .patience = longest,
        .storesNothing = true});
    api.checkApiResponse(reply);
    if (!reply.body.first(std::min<qsizetype>(reply.body.size(), 1024)).contains("%PDF-"))
        throw FormatError(u"The answer is no PDF"_s);
    QString name = fileNameFromContentDisposition(reply.header("content-disposition"), defaultName);
    if (!name.endsWith(u".pdf"_s, Qt::CaseInsensitive)) // the system opens a file by its extension
        name += u".pdf"_s;
    co_return DownloadedFile{reply.body, name};
}

QString commercialOfferPdfUrl(const QString& orderId, const QString& offerId)
{
    if (!isNonBlank(offerId))
        throw std::invalid_argument("offerId must not be blank");
    return u"/api/orders/%1/commercial-offers/%2/export-pdf"_s.arg(
        encodeUriComponent(orderId), encodeUriComponent(offerId.trimmed()));
}
