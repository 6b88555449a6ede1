#pragma once

#include "construction/profiles/profile_finish.h"

#include <optional>

// A colour finish that the production sells for a profile system.
struct ProfileFinishOption {
    QString code = QStringLiteral("base_white");
    QString label = QStringLiteral("Белый ПВХ");
    ProfileFinishType finishType = ProfileFinishType::baseWhite;
    ProfileFinishApplicationSource applicationSource = ProfileFinishApplicationSource::supplierProfile;
    LaminationType side = LaminationType::none;
    QString colorCode;
    QString colorLabel;
    std::optional<quint32> swatch; // 0xAARRGGBB
    // The two values with which a construction stores a film. A finish without them cannot be stored, nor chosen.
    std::optional<LaminationColor> legacyLaminationColor;
    std::optional<LaminationType> legacyLaminationType;
    QString priceBasis = QStringLiteral("unknown");
    QString supplierArticlePattern;
    bool isActive = true;
    bool isSelectable = true;
    QString disabledReason;
    QString notes;

    bool operator==(const ProfileFinishOption&) const = default;
};

// The older list of colours, for productions without finish options.
struct LaminationColorOption {
    QString code = QStringLiteral("none");
    QString label = QStringLiteral("Цвет");
    quint32 swatch = 0xFFDDDDDD;
};

// Throws FormatError when a flag is none, which ends the whole list.
ProfileFinishOption parseProfileFinishOption(const QJsonObject& json);
LaminationColorOption parseLaminationColorOption(const QJsonObject& json);
std::optional<quint32> parseSwatchColor(const QJsonValue& value); // "#A1B2C3", with or without an alpha in front

const ProfileFinishOption& builtInProfileFinishOption(); // white profiles
bool isLegacyLaminationColorOption(const LaminationColorOption& color); // one that a construction can store
QList<ProfileFinishOption> legacyFinishOptions(const LaminationColorOption& color); // outside, inside, both

ProfileFinish profileFinishFromOption(const ProfileFinishOption& option);
// The film with which a construction of this colour and side is made; nothing when it is no longer sold.
std::optional<ProfileFinishOption> findLegacyFilmFinish(
    const QList<ProfileFinishOption>& options, LaminationColor color, LaminationType side);
