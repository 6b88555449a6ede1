#pragma once

#include <QJsonObject>
#include <QList>
#include <QString>

enum class AdditionalProfileSide { top, right, bottom, left };
enum class AdditionalProfileFinishMode { white, matchingFrame };
// Which extenders run over a corner of the frame: those at the top or bottom, those at the left or right, or neither.
enum class AdditionalProfileCornerJointPolicy { none, horizontalExtends, verticalExtends };

// One extender profile outside of the frame, with a copy of the catalog element that it was chosen from.
struct AdditionalProfileItem {
    AdditionalProfileSide side = AdditionalProfileSide::top;
    int sequence = 0; // place in the stack of its side, 0 next to the frame
    QString elementId;
    QString profileSystemIdSnapshot;
    QString articleSnapshot;
    QString supplierArticleSnapshot;
    QString nameSnapshot;
    double widthMmSnapshot = 0; // how far it extends the construction
    AdditionalProfileFinishMode finishMode = AdditionalProfileFinishMode::white;
    bool useReinforcement = false;
    QString reinforcementElementId;
    QString reinforcementArticleSnapshot;
    QString reinforcementNameSnapshot;

    QJsonObject toJson() const;
    bool operator==(const AdditionalProfileItem&) const = default;
};

struct CornerJoints {
    AdditionalProfileCornerJointPolicy topLeft = AdditionalProfileCornerJointPolicy::none;
    AdditionalProfileCornerJointPolicy topRight = AdditionalProfileCornerJointPolicy::none;
    AdditionalProfileCornerJointPolicy bottomLeft = AdditionalProfileCornerJointPolicy::none;
    AdditionalProfileCornerJointPolicy bottomRight = AdditionalProfileCornerJointPolicy::none;

    static CornerJoints fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const CornerJoints&) const = default;
};

// The extenders around a frame: grouped by side in the order of the enumeration, each side numbered from 0, at most
// five deep. Whoever changes `items` puts them through `normalizeAdditionalProfiles`.
struct AdditionalProfiles {
    int schemaVersion = 1;
    QList<AdditionalProfileItem> items;
    CornerJoints cornerJoints;

    // Skips entries that are no extenders. Throws FormatError when a width or a sequence is no number.
    static AdditionalProfiles fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const AdditionalProfiles&) const = default;
};

QList<AdditionalProfileItem> normalizeAdditionalProfiles(const QList<AdditionalProfileItem>& items);
QList<AdditionalProfileItem> additionalProfilesOnSide(const AdditionalProfiles& profiles, AdditionalProfileSide side);
double additionalProfilesWidthOnSide(const AdditionalProfiles& profiles, AdditionalProfileSide side); // mm
