#pragma once

#include <QJsonObject>
#include <QJsonValue>
#include <QStringList>

// A value that both changed, or that one changed and the other removed.
struct ReplacedValue {
    QStringList path; // keys and ids, as "lines", "7", "quantity"
    QJsonValue theirs; // undefined: they removed it
    QJsonValue mine; // undefined: the member removed it

    bool operator==(const ReplacedValue&) const = default;
};

// What a write carries when a colleague may have saved the same document meanwhile: what its member changed, on top of
// what stands there now. All versions have the same form, so that only changes differ in them. An absent value and null
// are the same, and so are 5 and "5".
struct EditedVersions {
    QJsonObject opened; // what the member was shown
    QJsonObject mine; // what he made of it
    QJsonObject now; // what the server has
    // What he replaces knowingly: his own earlier attempts, as he had typed them, and what he was told of.
    QList<QJsonObject> attempts = {};
    QList<ReplacedValue> told = {};
    // Entries of a list are one thing while they have the same id: the first of these keys that is filled. A list whose
    // entries have none is one value.
    QStringList idKeys = {QStringLiteral("id")};
};

struct MergedChanges {
    QJsonObject document; // under the revision of `now`
    QList<ReplacedValue> replaced; // of the colleague's: the member has to be told before this is written
};

MergedChanges mergedChanges(const EditedVersions& versions);

// Whether both are one value for the person who reads them.
bool isSameValue(const QJsonValue& one, const QJsonValue& other);

// What was changed between two forms of a record, in the record itself: whatever its form would write otherwise,
// doesn't know or doesn't show stays as it came.
//
//     body = withChanges(stored, formOf(stored), typed);
QJsonObject withChanges(const QJsonObject& record, const QJsonObject& before, const QJsonObject& after);
