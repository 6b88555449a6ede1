#pragma once

#include "construction/construction.h"

// A window is drawn from inside. What colour it has outside, the drawing only says in words: "Снаружи: Антрацит. Вид
// изнутри". Empty for one that is white there.
QString laminationViewLabelText(const Construction& construction);

QString laminationColorName(LaminationColor color); // empty for white
QString finishColorName(const ProfileFinish& finish);
QString stripFinishSideSuffix(const QString& label); // "Золотой дуб снаружи" is "Золотой дуб"
