#include "catalog_data/long_list.h"

#include "core/json.h"

#include <QSet>
#include <QUrlQuery>

using namespace Qt::StringLiterals;

namespace {

struct CutLists {
    QSet<QString> names;
};

// A server may have a limit of its own, which is a round number. A shorter part is the last one.
bool isPerhapsCut(qsizetype received, int wanted)
{
    constexpr int roundNumber = 50;
    return received > 0 && (received == wanted || received % roundNumber == 0);
}

// Of a server that answers its first part again. Fewer than were asked for are all that there are, but for the numbers
// that servers use as a limit: nothing tells a whole list of 100 from the first 100.
bool isFirstPartCut(qsizetype received, int wanted)
{
    return received == wanted || received == 50 || received == 100 || received == 200;
}

} // namespace

Task<QList<QJsonObject>> getAllParts(ApiClient& api, LongList list)
{
    QList<QJsonObject> entries;
    QSet<QString> ids; // an entry that was added meanwhile moves the others into the next part
    QList<QJsonObject> last;
    bool isFirstAgain = false;
    for (int received = 0; !isFirstAgain;) {
        const QList<QJsonObject> part = co_await list.readPart(received);
        const qsizetype before = entries.size();
        const bool isNew = part != std::exchange(last, part); // entries without an id don't tell it
        for (const QJsonObject& entry : part)
            if (const QString id = textOf(entry, u"id"); id.isEmpty() ? isNew : !ids.contains(id)) {
                ids.insert(id);
                entries.append(entry);
            }
        if (!isPerhapsCut(part.size(), list.partSize))
            break;
        if (received == 0 && list.showFirstPart)
            list.showFirstPart(entries);
        received += int(part.size());
        isFirstAgain = entries.size() == before;
    }
    auto& cut = api.memory<CutLists>()->names;
    if (isFirstAgain && isFirstPartCut(last.size(), list.partSize))
        cut.insert(list.name);
    else
        cut.remove(list.name);
    co_return entries;
}

bool isListCut(ApiClient& api, const QString& name)
{
    return api.memory<CutLists>()->names.contains(name);
}

void addSkip(QUrlQuery& query, int skip)
{
    if (skip > 0)
        query.addQueryItem(u"skip"_s, QString::number(skip));
}
