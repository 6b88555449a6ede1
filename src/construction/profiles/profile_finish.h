#pragma once

#include "construction/profiles/lamination.h"

#include <QJsonObject>

enum class ProfileFinishType { baseWhite, filmLamination, acrylicCoating, paint };
enum class ProfileFinishApplicationSource { supplierProfile, productionLamination, productionPainting };

// The first member of each for an unknown name.
ProfileFinishType profileFinishTypeNamed(QStringView name);
ProfileFinishApplicationSource profileFinishSourceNamed(QStringView name);

// The colour finish of the profiles, copied from the production's options. The editor keeps the construction's
// lamination colour and side in step with it.
struct ProfileFinish {
    QString code = QStringLiteral("base_white");
    QString label = QStringLiteral("Белый ПВХ");
    ProfileFinishType finishType = ProfileFinishType::baseWhite;
    ProfileFinishApplicationSource applicationSource = ProfileFinishApplicationSource::supplierProfile;
    LaminationType side = LaminationType::none;
    QString colorCode;
    QString colorLabel;
    QString priceBasis = QStringLiteral("unknown");
    QString supplierArticlePattern;

    static ProfileFinish fromJson(const QJsonObject& json);
    QJsonObject toJson() const;
    bool operator==(const ProfileFinish&) const = default;
};
