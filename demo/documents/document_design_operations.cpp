#include "demo/documents/document_design.h"
#include "demo/documents/documents.h"
#include "demo/multipart.h"

#include <QBuffer>
#include <QCryptographicHash>
#include <QImageReader>

using namespace Qt::StringLiterals;

namespace {

const QByteArray pngType = "image/png";

QJsonObject answerOf(QJsonObject design)
{
    const QByteArray logo = QByteArray::fromBase64(design.take("logo_png"_L1).toString().toLatin1());
    if (const QImage picture = QImage::fromData(logo); !picture.isNull())
        design.insert("logo"_L1,
            QJsonObject{{u"width_px"_s, picture.width()}, {u"height_px"_s, picture.height()},
                {u"byte_size"_s, logo.size()},
                {u"sha256"_s,
                    QString::fromLatin1(QCryptographicHash::hash(logo, QCryptographicHash::Sha256).toHex())}});
    design.insert("templates"_L1,
        QJsonArray{QJsonObject{{u"code"_s, u"standard"_s}, {u"name"_s, u"Стандартный"_s},
                       {u"description"_s, u"Логотип слева, контакты справа, под ними цветная линия."_s}},
            QJsonObject{{u"code"_s, u"compact"_s}, {u"name"_s, u"Компактный"_s},
                {u"description"_s, u"Всё в одну строку: больше места для позиций."_s}},
            QJsonObject{{u"code"_s, u"accent"_s}, {u"name"_s, u"Акцентный"_s},
                {u"description"_s, u"Цветная панель во всю ширину листа."_s}}});
    return design;
}

// The work gets the present design and changes it, or answers a failure.
using DesignWork = std::function<std::optional<DemoReply>(const DemoRequest&, QJsonObject&)>;

DemoReply changed(DemoService& service, const DemoRequest& request, const QString& revision, const DesignWork& work)
{
    const QString companyId = request.member->companyId;
    QJsonObject design = documentDesignOf(service, companyId);
    if (textOf(request.member->membership, u"role") != "company_owner"_L1)
        return DemoReply::failure(403, u"Оформление документов может менять только владелец компании"_s);
    if (revision != textOf(design, u"revision"))
        return DemoReply::failure(
            409, u"Оформление уже изменил другой сотрудник"_s, u"document_design_revision_conflict"_s);
    if (const auto refusal = work(request, design))
        return *refusal;
    design.insert("revision"_L1, revision.toInt() + 1);
    changeDocumentDesign(service, companyId, design);
    return {.json = answerOf(design)};
}

std::optional<DemoReply> takeOver(const QJsonObject& body, QJsonObject& design)
{
    if (trimmedTextOf(body, u"company_name").isEmpty())
        return DemoReply::failure(422, u"Укажите название компании"_s);
    if (!QColor(textOf(body, u"accent_color")).isValid())
        return DemoReply::failure(422, u"Неизвестный цвет"_s);
    for (const QLatin1StringView key : {"template_code"_L1, "company_name"_L1, "tagline"_L1, "phone"_L1, "email"_L1,
             "website"_L1, "address"_L1, "accent_color"_L1})
        design.insert(key, body.value(key));
    design.insert("is_default"_L1, false);
    return std::nullopt;
}

// Read and written anew: nothing of the file itself is kept.
std::optional<DemoReply> takeLogo(const QByteArray& file, QJsonObject& design)
{
    constexpr qsizetype mostBytes = 2 * 1024 * 1024;
    constexpr int mostPixels = 1200;
    if (file.size() > mostBytes)
        return DemoReply::failure(413, u"Логотип больше 2 МБ"_s);
    QBuffer source;
    source.setData(file);
    source.open(QIODevice::ReadOnly);
    QImageReader reader(&source);
    const QByteArray format = reader.format();
    QImage picture = format == "png" || format == "jpeg" ? reader.read() : QImage();
    if (picture.isNull())
        return DemoReply::failure(422, u"Логотип должен быть картинкой PNG или JPEG"_s);
    if (std::max(picture.width(), picture.height()) > mostPixels)
        picture = picture.scaled(mostPixels, mostPixels, Qt::KeepAspectRatio, Qt::SmoothTransformation);
    QByteArray png;
    QBuffer target(&png);
    target.open(QIODevice::WriteOnly);
    picture.save(&target, "PNG");
    design.insert("logo_png"_L1, QString::fromLatin1(png.toBase64()));
    design.insert("is_default"_L1, false);
    return std::nullopt;
}

// A few positions are enough to see the header with something below it.
DemoReply preview(DemoService& service, const DemoRequest& request)
{
    QJsonObject design = documentDesignOf(service, request.member->companyId);
    if (const auto refusal = takeOver(request.json(), design))
        return *refusal;
    const DemoOrder& sample = *service.data<DemoOrders>().find(sampleOrderId(SampleOrder::assemblies));
    QStringList ids;
    for (const QJsonObject& position : positionsOf(sample).first(3))
        ids.append(textOf(position, u"id"));
    const DemoDocument offer = commercialOffer({.order = withPositions(sample, ids),
                                                   .client = {.name = u"Анна Сергеевна Образцова"_s},
                                                   .managerName = textOf(request.member->me, u"full_name"),
                                                   .design = design},
        {});
    return DemoReply::file(offer.pdf, "application/pdf", "preview.pdf");
}

} // namespace

void addDocumentDesignOperations(DemoService& service)
{
    const QString path = u"/api/company/document-design"_s;
    const auto named = [](const DemoRequest& request) { return request.query.queryItemValue(u"expected_revision"_s); };
    service.on("GET", path, [&service](const DemoRequest& request) -> DemoReply {
        return {.json = answerOf(documentDesignOf(service, request.member->companyId))};
    });
    service.on("PUT", path, [&service](const DemoRequest& request) {
        return changed(service, request, textOf(request.json(), u"expected_revision"),
            [](const DemoRequest& asked, QJsonObject& design) { return takeOver(asked.json(), design); });
    });
    service.on("DELETE", path, [&service, named](const DemoRequest& request) {
        return changed(service, request, named(request), [&service](const DemoRequest& asked, QJsonObject& design) {
            design = defaultDocumentDesignOf(service, asked.member->companyId);
            return std::optional<DemoReply>();
        });
    });
    service.on(
        "POST", path + u"/preview"_s, [&service](const DemoRequest& request) { return preview(service, request); });
    service.on("GET", path + u"/logo"_s, [&service](const DemoRequest& request) {
        const QString logo = textOf(documentDesignOf(service, request.member->companyId), u"logo_png");
        return logo.isEmpty() ? DemoReply::failure(404, u"Логотип не загружен"_s)
                              : DemoReply::file(QByteArray::fromBase64(logo.toLatin1()), pngType, "logo.png");
    });
    service.on("POST", path + u"/logo"_s, [&service](const DemoRequest& request) {
        const auto form = formOf(request);
        return changed(service, request, QString::fromLatin1(form.value("expected_revision")),
            [&form](const DemoRequest&, QJsonObject& design) { return takeLogo(form.value("file"), design); });
    });
    service.on("DELETE", path + u"/logo"_s, [&service, named](const DemoRequest& request) {
        return changed(service, request, named(request), [](const DemoRequest&, QJsonObject& design) {
            design.remove("logo_png"_L1);
            return std::optional<DemoReply>();
        });
    });
}
