#pragma once

#include "assistant/contracts/contract.h"

// A construction as it travels between the constructor of a draft and the server's calculator.
struct AiWorkspaceConfiguration {
    int widthMm = 0;
    int heightMm = 0;
    std::optional<QString> profileSystemId;
    std::optional<QString> glassTypeId;
    QString lamination; // "none", "golden_oak"
    QString laminationType;
    QJsonObject configuration; // for Construction::fromJson
    QList<QJsonObject> sashes;
};

// From what the constructor would send to a preview (hardwarePreviewPayload). Throws FormatError when it is incomplete.
AiWorkspaceConfiguration workspaceConfigurationFromConstructor(const QJsonObject& payload);

// Equal texts are the same construction: the order of keys and absent mosquito nets make no difference.
QByteArray canonicalWorkspaceJson(const AiWorkspaceConfiguration& configuration);

template <> QList<Field<AiWorkspaceConfiguration>> Contract<AiWorkspaceConfiguration>::fields();
