#include "documents/files/file_names.h"

#include "documents/platform/desktop.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

static QString lastSegment(const QString& path)
{
    return path.mid(std::max(path.lastIndexOf(u'/'), path.lastIndexOf(u'\\')) + 1);
}

QString fileExtensionOf(const QString& name)
{
    const QString segment = lastSegment(name);
    const qsizetype dot = segment.lastIndexOf(u'.');
    return dot > 0 ? segment.mid(dot) : QString();
}

// Devices of Windows, whatever their extension.
static bool isReservedWord(const QString& stem)
{
    static const QRegularExpression words(
        u"^(CON|PRN|AUX|NUL|(COM|LPT)[1-9])$"_s, QRegularExpression::CaseInsensitiveOption);
    return words.match(stem).hasMatch();
}

// Never through the middle of a letter that takes two units.
static QString cutToLength(const QString& text, qsizetype length)
{
    const bool cutsLetter = length < text.size() && text[length - 1].isHighSurrogate() && length > 1;
    return text.first(std::min(text.size(), cutsLetter ? length - 1 : length));
}

static QString shortened(const QString& name)
{
    constexpr qsizetype longest = 180;
    const QString extension = fileExtensionOf(name);
    QString stem = name.chopped(extension.size());
    if (name.size() > longest)
        stem = cutToLength(stem, std::max<qsizetype>(longest - extension.size(), 1));
    while (stem.size() > 1 && !isShortEnough(stem + extension))
        stem = cutToLength(stem, stem.size() - 1);
    QString result = stem + extension;
    while (!isShortEnough(result)) // no extension, but a sentence behind a dot
        result = cutToLength(result, result.size() - 1);
    return result;
}

QString safeFileName(const QString& name)
{
    static const QRegularExpression forbidden(u"[<>:\"/\\\\|?*\\x00-\\x1f]"_s), end(u"[ .]+$"_s);
    QString safe = lastSegment(name.trimmed()).replace(forbidden, u"_"_s).remove(end);
    if (safe.isEmpty())
        safe = u"Rivton-document"_s;
    if (isReservedWord(safe.chopped(fileExtensionOf(safe).size())))
        safe.prepend(u'_');
    return shortened(safe);
}
