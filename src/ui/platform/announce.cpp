#include "ui/platform/announce.h"

#include <QCoreApplication>
#include <QList>
#include <QTimer>

using namespace Qt::StringLiterals;

namespace {

struct Said {
    QString text;
    const QObject* about; // never looked into
};

QString joined(const QList<Said>& texts)
{
    QString all;
    for (const Said& one : texts) {
        if (!all.isEmpty())
            all += all.back().isPunct() ? u" "_s : u". "_s;
        all += one.text;
    }
    return all;
}

} // namespace

// After a moment: readers break off what they say when the focus moves, which mostly belongs to the same press.
void announce(const QString& text, const QObject* about)
{
    constexpr std::chrono::milliseconds moment(100);
    static QList<Said> texts;
    if (text.isEmpty())
        return;
    if (texts.isEmpty())
        QTimer::singleShot(moment, qApp, [] { voice(joined(std::exchange(texts, {}))); });
    texts.removeIf([&](const Said& older) { return older.text == text || (about && older.about == about); });
    texts.append({text, about});
}
