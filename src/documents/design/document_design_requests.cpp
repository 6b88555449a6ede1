#include "documents/design/document_design_requests.h"

#include "documents/pdf_requests.h"

using namespace Qt::StringLiterals;

static const QString designPath = u"/api/company/document-design"_s;
static const QString logoPath = designPath + u"/logo"_s;

// As the form names what it sends.
static const FieldLabels labelsOfDesign{{u"company_name"_s, u"Название компании"_s},
    {u"tagline"_s, u"Короткая подпись"_s}, {u"phone"_s, u"Телефон"_s}, {u"email"_s, u"Email"_s},
    {u"website"_s, u"Сайт"_s}, {u"address"_s, u"Адрес"_s}, {u"accent_color"_s, u"Акцентный цвет"_s},
    {u"template_code"_s, u"Макет шапки"_s}};

Task<DocumentDesign> fetchDocumentDesign(ApiClient& api)
{
    co_return parseDocumentDesign(co_await api.get(designPath));
}

Task<DocumentDesign> saveDocumentDesign(ApiClient& api, QJsonObject body)
{
    co_return parseDocumentDesign(requiredAnswer(co_await namingFields(api.put(designPath, body), labelsOfDesign)));
}

static Task<DocumentDesign> removeFromDesign(ApiClient& api, QString path, int expectedRevision)
{
    const ApiReply reply = co_await api.send({.method = "DELETE",
        .path = path,
        .query = {{u"expected_revision"_s, QString::number(expectedRevision)}},
        .headers = api.sessionHeaders()});
    api.checkApiResponse(reply);
    co_return parseDocumentDesign(responseObject(reply));
}

Task<DocumentDesign> resetDocumentDesign(ApiClient& api, int expectedRevision)
{
    return removeFromDesign(api, designPath, expectedRevision);
}

Task<DocumentDesign> deleteDocumentLogo(ApiClient& api, int expectedRevision)
{
    return removeFromDesign(api, logoPath, expectedRevision);
}

Task<DownloadedFile> previewDocumentDesign(ApiClient& api, QJsonObject body)
{
    const DownloadedFile file = co_await fetchPdf(api, designPath + u"/preview"_s, body, {});
    co_return DownloadedFile{file.bytes, u"CommercialProposalPreview.pdf"_s};
}

Task<QByteArray> fetchDocumentLogo(ApiClient& api)
{
    co_return (co_await api.download(logoPath, {}, {})).bytes;
}

Task<DocumentDesign> uploadDocumentLogo(ApiClient& api, QByteArray bytes, int expectedRevision, QString fileName)
{
    const auto underWay = api.announceWrite(); // the page waits for it when it is opened again
    co_return parseDocumentDesign(requiredAnswer(co_await api.upload(
        logoPath, {{u"expected_revision"_s, QByteArray::number(expectedRevision)}, {u"file"_s, bytes, fileName}})));
}
