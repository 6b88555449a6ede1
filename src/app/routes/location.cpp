/*
 * Splits an address at the first "#" and the part before it at the first "?", so a "?" inside the
 * fragment stays there.
 */
#include "app/routes/location.h"

using namespace Qt::StringLiterals;

Location Location::parse(const QString& text)
{
    const auto hash = text.indexOf(u'#');
    const QString front = hash < 0 ? text : text.left(hash);
    const auto mark = front.indexOf(u'?');
    return {.path = mark < 0 ? front : front.left(mark),
        .query = QUrlQuery(mark < 0 ? QString() : front.sliced(mark + 1)),
        .fragment = hash < 0 ? QString() : text.sliced(hash + 1)};
}

QString locationOfLink(const QString& link)
{
    const auto host = link.indexOf("://"_L1);
    const auto path = host < 0 ? 0 : link.indexOf(u'/', host + 3);
    return path < 0 ? u"/"_s : link.sliced(path);
}

QString Location::text() const
{
    return query.isEmpty() ? path : path + u'?' + query.toString(QUrl::FullyEncoded);
}
