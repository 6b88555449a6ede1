/*
 * Fills a folder with starting input for a fuzzer: a JSON file for each sample construction, one
 * more record in a different form, and a dictionary of the words found in them. The words are
 * gathered in a set along the way, so each is written once, after all the records.
 */
#include "core/json.h"
#include "samples/sample_constructions.h"

#include <QDir>
#include <QFile>
#include <QSet>

using namespace Qt::StringLiterals;

// Writes the samples as files that the fuzzer starts from, and the words that it puts into them.

namespace {

// Needs no check of the type: Qt gives an empty array or object for a value of another kind, so
// those loops end at once. Keys are taken at any length, texts only below 30 characters.
void collectWords(const QJsonValue& value, QSet<QString>& words)
{
    if (value.isString() && value.toString().size() < 30)
        words.insert(value.toString());
    for (const QJsonValue& entry : value.toArray())
        collectWords(entry, words);
    const QJsonObject object = value.toObject();
    for (auto member = object.begin(); member != object.end(); ++member) {
        words.insert(member.key());
        collectWords(*member, words);
    }
}

void write(const QString& path, const QByteArray& text)
{
    QFile file(path);
    if (!file.open(QIODevice::WriteOnly) || file.write(text) != text.size())
        qFatal("%s cannot be written", qPrintable(path));
}

} // namespace

int main(int count, char** arguments)
{
    if (count != 2)
        qFatal("Name the folder to write to");
    const QString folder = QString::fromLocal8Bit(arguments[1]);
    QDir().mkpath(folder + "/constructions"_L1);
    QDir().mkpath(folder + "/found"_L1);
    QSet<QString> words;
    for (const auto& [name, construction] : sampleConstructions()) {
        const QJsonObject json = construction.toJson();
        collectWords(json, words);
        write(folder + "/constructions/"_L1 + name + ".json"_L1, encodeJson(json));
    }
    const QJsonObject olderPosition{{u"construction_type"_s, u"triple_sash"_s}, {u"width_mm"_s, 2000},
        {u"lamination"_s, u"golden_oak"_s},
        {u"sashes"_s,
            QJsonArray{QJsonObject{{u"sash_index"_s, 1}, {u"opening_type"_s, u"turn_tilt"_s},
                {u"handle_side"_s, u"right"_s}, {u"has_mosquito_net"_s, true}}}}};
    collectWords(olderPosition, words);
    write(folder + "/constructions/older-position.json"_L1, encodeJson(olderPosition));

    QByteArray dictionary;
    for (const QString& word : std::as_const(words))
        if (word.toLatin1() == word.toUtf8()) // the fuzzer's dictionary takes plain characters only
            dictionary += "\"\\\"" + word.toLatin1() + "\\\"\"\n";
    write(folder + "/words.dict"_L1, dictionary);
}
