#pragma once

#include "core/task.h"
#include "editing/view_settings.h"

#include <QJsonObject>
#include <QSettings>

// The blocks around the drawing that each member shows or hides as he likes, in the order of the sample.
enum class PreviewBlockKind {
    selectedProfiles,
    positionPreview,
    interactionHints,
    positionStatus,
    informationMessages, // these two are parts of the status
    diagnosticCodes,
    statics,
};

struct PreviewBlock {
    PreviewBlockKind kind;
    QString id; // of its interface elements
    QString icon;
    QString title;
    QString hint;
    bool ConstructorViewSettings::*flag;
    bool isNested = false; // inside of the status: shown only with it
};

const QList<PreviewBlock>& previewBlocks();
const PreviewBlock& previewBlock(PreviewBlockKind kind);

bool isBlockAvailable(const ConstructorViewSettings& settings, PreviewBlockKind kind);
ConstructorViewSettings togglePreviewBlock(ConstructorViewSettings settings, PreviewBlockKind kind);

ConstructorViewSettings parseConstructorViewSettings(const QJsonValue& json); // what is missing is shown
QJsonObject constructorViewSettingsToJson(const ConstructorViewSettings& settings);

// Kept on this computer for each member. Reading answers nothing when the preferences cannot be read, saving tells
// whether it went well.
std::optional<ConstructorViewSettings> loadConstructorViewSettings(
    const QSettings& preferences, const QString& memberId);
bool saveViewSettings(const QSettings& preferences, const QString& memberId, const ConstructorViewSettings& settings);
