#pragma once

#include "ui/theme/colors.h"

#include <QJsonObject>
#include <QList>
#include <QString>

// One of the ways in which a maker's sashes open and lock, and how far the production has come with it.
struct HardwareBranchStatus {
    QString label; // as people know it
    QString status; // the server's code
};

QList<HardwareBranchStatus> branchStatusesOf(const QJsonObject& onboarding, const QString& makerName);

// What a status says.
struct BranchStatusText {
    QString word;
    QString sentence;
    QString icon;
    QColor UiColors::*color = &UiColors::secondaryText;
    bool needsAttention = false;
};

BranchStatusText onboardingBranchStatusText(const QString& status);
