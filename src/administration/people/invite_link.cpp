/*
 * Builds the link that an invited person opens, on the origin of the server at baseUrl. The token
 * travels in the fragment, taken from inviteUrl if that link passes the checks of
 * usableFragment(), otherwise encoded from token. An empty result means that the base address is
 * unusable or that neither source gave a token.
 */
#include "administration/people/invite_link.h"

#include "core/text.h"

#include <QRegularExpression>
#include <QStringDecoder>
#include <QUrl>

using namespace Qt::StringLiterals;

namespace {

bool isPlainWebAddress(const QUrl& url)
{
    return (url.scheme() == "http"_L1 || url.scheme() == "https"_L1) && !url.host().isEmpty()
        && url.userInfo().isEmpty();
}

int portOf(const QUrl& url)
{
    // Fills in the default port, so that https without a port and https with 443 count as one
    // origin.
    return url.port(url.scheme() == "https"_L1 ? 443 : 80);
}

bool haveOneOrigin(const QUrl& one, const QUrl& other)
{
    return one.scheme() == other.scheme() && one.host() == other.host() && portOf(one) == portOf(other);
}

// A text as forms write it; nothing when it is none.
std::optional<QString> formDecoded(QString text)
{
    // Finds a percent sign without two hex digits behind it, which decoding alone would not
    // report.
    static const QRegularExpression broken(u"%(?![0-9A-Fa-f]{2})"_s);
    if (text.contains(broken))
        return std::nullopt;
    QStringDecoder decoder(QStringDecoder::Utf8);
    // Plus signs become blanks before the percent codes are read, so "a+b%2B" gives "a b+" and an
    // encoded plus survives.
    const QString decoded = decoder(QByteArray::fromPercentEncoding(text.replace(u'+', u' ').toUtf8()));
    return decoder.hasError() ? std::nullopt : std::optional(decoded);
}

QString formEncoded(const QString& text)
{
    // Blanks are spared from the encoding and only then turned into plus signs; a real plus is
    // "%2B" by that time, so the two can't be confused.
    return QString::fromLatin1(QUrl::toPercentEncoding(text, " ")).replace(u' ', u'+');
}

bool carriesOnlyToken(const QString& fragment)
{
    const QStringList parameters = fragment.split(u'&', Qt::SkipEmptyParts);
    const qsizetype equals = fragment.indexOf(u'=');
    if (parameters.size() != 1 || equals < 0)
        return false;
    const auto name = formDecoded(parameters.first().section(u'=', 0, 0));
    // Takes everything behind the first "=", so "token=a=b" has the value "a=b".
    const auto value = formDecoded(parameters.first().section(u'=', 1));
    return name == u"token"_s && value && isNonBlank(*value);
}

// What stands after "#", letter by letter: QUrl would write "%2b" anew.
QString usableFragment(const QString& link, const QUrl& server)
{
    const std::optional<QUrl> url = tryParseUri(link);
    const QString fragment = link.section(u'#', 1);
    if (!url || url->path() != "/invite"_L1 || url->hasQuery() || !carriesOnlyToken(fragment))
        return {};
    // A link without scheme and host is accepted as relative; a full one has to share the server's
    // origin.
    const bool leadsHere =
        url->scheme().isEmpty() ? url->host().isEmpty() : isPlainWebAddress(*url) && haveOneOrigin(*url, server);
    return leadsHere ? fragment : QString();
}

} // namespace

QString buildInviteLink(const QString& baseUrl, const QString& token, const QString& inviteUrl)
{
    const std::optional<QUrl> server = tryParseUri(baseUrl);
    if (!server || !isPlainWebAddress(*server))
        return {};
    QString fragment = usableFragment(inviteUrl.trimmed(), *server);
    if (fragment.isEmpty() && isNonBlank(token))
        fragment = u"token="_s + formEncoded(token.trimmed());
    if (fragment.isEmpty())
        return {};
    QUrl origin;
    origin.setScheme(server->scheme());
    origin.setHost(server->host());
    // port() is -1 when the address names none, and the link then names none either. A path in
    // baseUrl is dropped.
    origin.setPort(server->port());
    return origin.toString(QUrl::FullyEncoded) + u"/invite#"_s + fragment;
}
