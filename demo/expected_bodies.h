#pragma once

#include <QJsonArray>
#include <QStringList>

// What the company's server expects in the writes of settings and records: it takes neither more nor less. One entry
// for each form that a body may have; none: anything is taken.
QList<QStringList> expectedBodies(const QByteArray& method, const QString& pattern);

// What is wrong with a body, as the server's framework tells it; empty: nothing.
QJsonArray faultsOf(const QList<QStringList>& expected, const QByteArray& body);
