#include "demo/multipart.h"

QHash<QByteArray, QByteArray> formOf(const DemoRequest& request)
{
    const QByteArray type = request.headers.value("content-type");
    const QByteArray boundary = "--" + type.mid(type.indexOf("boundary=") + 9);
    QHash<QByteArray, QByteArray> fields;
    qsizetype start = request.body.indexOf(boundary);
    while (start >= 0) {
        start += boundary.size() + 2;
        const qsizetype end = request.body.indexOf("\r\n" + boundary, start);
        const qsizetype value = request.body.indexOf("\r\n\r\n", start) + 4;
        if (end < 0 || value < 4)
            break;
        const QByteArray head = request.body.mid(start, value - start);
        const auto quoted = [&head](const QByteArray& key) {
            const qsizetype at = head.indexOf(key + "=\"");
            const qsizetype text = at + key.size() + 2;
            return at < 0 ? QByteArray() : head.mid(text, head.indexOf('"', text) - text);
        };
        const QByteArray name = quoted(" name");
        fields.insert(name, request.body.mid(value, end - value));
        if (const QByteArray fileName = quoted(" filename"); !fileName.isEmpty())
            fields.insert(name + ".name", fileName);
        start = end + 2;
    }
    return fields;
}
