#pragma once

#include "construction/hardware/hardware_selection.h"
#include "construction/profiles/lamination.h"

#include <QMap>

// What a production offers for window hardware, as its settings say.

// Which handle modes can be chosen; every system but Roto NX follows them.
struct HandleModeSettings {
    QList<HardwareHandleMode> allowedModes{HardwareHandleMode::kyo, HardwareHandleMode::kys};
    HardwareHandleMode defaultMode = HardwareHandleMode::kyo;
};

// `settings` is the server's answer: lists of {key, value} by the name of their section.
HandleModeSettings parseHandleModeSettings(const QJsonObject& settings);

struct HingeCoverFinish {
    QString code;
    QString label;
    QString number; // of the manufacturer
};

const QList<HingeCoverFinish>& hingeCoverFinishCatalog();

// Up to two finishes of the decorative hinge covers for each colour of the profiles, the preferred one first.
using HingeCoverFinishSettings = QMap<LaminationColor, QStringList>;

HingeCoverFinishSettings hingeCoverFinishTable(); // what applies without settings
HingeCoverFinishSettings hingeCoverFinishesByLamination(const QJsonObject& settings);

QList<HingeCoverFinish> allowedHingeCoverFinishes(const HingeCoverFinishSettings& settings, LaminationColor color);
HingeCoverFinish defaultHingeCoverFinish(const HingeCoverFinishSettings& settings, LaminationColor color);
bool isHingeCoverFinishAllowed(const HingeCoverFinishSettings& settings, LaminationColor color, const QString& code);
