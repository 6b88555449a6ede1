#include "api/form_data.h"

#include <QUuid>

namespace {

// The text stands in quotes in the header of its part.
QByteArray quoted(const QString& text)
{
    return '"' + text.toUtf8().replace('\r', "%0D").replace('\n', "%0A").replace('"', "%22") + '"';
}

} // namespace

FormData formData(const QList<FormPart>& parts)
{
    const QByteArray boundary = "rivton-" + QUuid::createUuid().toByteArray(QUuid::Id128);
    QByteArray body;
    for (const FormPart& part : parts) {
        body += "--" + boundary + "\r\nContent-Disposition: form-data; name=" + quoted(part.name);
        if (!part.fileName.isEmpty())
            body += "; filename=" + quoted(part.fileName) + "\r\nContent-Type: application/octet-stream";
        body += "\r\n\r\n" + part.value + "\r\n";
    }
    return {.contentType = "multipart/form-data; boundary=" + boundary, .body = body + "--" + boundary + "--\r\n"};
}
