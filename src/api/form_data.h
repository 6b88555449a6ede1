#pragma once

#include <QByteArray>
#include <QList>
#include <QString>

// One field of a form, or a file in it.
struct FormPart {
    QString name;
    QByteArray value;
    QString fileName = {}; // empty: a plain field
};

struct FormData {
    QByteArray contentType; // names the boundary
    QByteArray body;
};

FormData formData(const QList<FormPart>& parts);
