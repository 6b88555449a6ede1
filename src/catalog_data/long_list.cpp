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

} // namespace

Task<QList<QJsonObject>> getAllParts(ApiClient& api, LongList list)
{
    QList<QJsonObject> entries;
    QSet<QString> ids; // an entry that was added meanwhile moves the others into the next part
    QList<QJsonObject> last;
    bool isCut = false;
    for (int received = 0;;) {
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
        if (entries.size() == before) { // it was the first part again: the whole list when it is a short one
            isCut = part.size() == list.partSize;
            break;
        }
        if (received == 0 && list.showFirstPart)
            list.showFirstPart(entries);
        received += int(part.size());
    }
    auto& cut = api.memory<CutLists>()->names;
    if (isCut)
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
