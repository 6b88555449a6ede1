#pragma once

#include <QString>
#include <QUrlQuery>

// Where a page stands: "/orders/7", "/installations?installation_id=3", "/invite#token=abc".
struct Location {
    QString path;
    QUrlQuery query = {};
    QString fragment = {};

    static Location parse(const QString& text);
    QString text() const; // without the fragment, which may hold a secret
};

// An invitation opens the program with its whole link: what counts is what follows the server's name.
QString locationOfLink(const QString& link);
