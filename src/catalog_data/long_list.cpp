#include "catalog_data/long_list.h"

#include "core/json.h"

#include <QSet>
#include <QUrlQuery>

using namespace Qt::StringLiterals;

namespace {

struct CutLists {
    QSet<QString> names;
};

} // namespace

Task<QList<QJsonObject>> getAllParts(ApiClient& api, LongList list)
{
    QList<QJsonObject> entries;
    QSet<QString> ids; // an entry that was added meanwhile moves the others into the next part
    bool isCut = false;
    for (int received = 0; !isCut;) {
        const QList<QJsonObject> part = co_await list.readPart(received);
        const qsizetype before = entries.size();
        for (const QJsonObject& entry : part)
            if (const QString id = textOf(entry, u"id"); id.isEmpty() || !ids.contains(id)) {
                ids.insert(id);
                entries.append(entry);
            }
        received += int(part.size());
        if (part.size() != list.partSize)
            break;
        isCut = entries.size() == before; // it was the first part again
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
