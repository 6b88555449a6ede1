#pragma once

#include "assistant/contracts/contract.h"

// The hardware list of a draft and what its hardware and materials cost in purchase. Members without the right get the
// prices hidden; that is an ordinary answer.

inline const QString hiddenPurchaseMessage = QStringLiteral("Закупочные цены недоступны для вашей роли.");
inline const QString hiddenMaterialCostsMessage = QStringLiteral("Себестоимость материалов недоступна для вашей роли.");

struct AiWorkspacePurchaseLine {
    QString lineKey; // of the hardware line
    QString status; // "priced", "missing"
    std::optional<double> unitPurchasePrice;
    std::optional<double> linePurchaseTotal;
    std::optional<QString> provenanceCode; // where the price comes from: "catalog_profile_component"
};

struct AiWorkspacePurchase {
    bool isHidden = true;
    QString status; // "complete", "partial", "missing", "not_requested", "not_applicable"; empty when hidden
    QList<AiWorkspacePurchaseLine> lines;
    std::optional<double> totalPurchasePrice; // roubles; exactly when complete
    std::optional<QString> projectionFingerprint;
};

struct AiWorkspaceMaterialCostLine {
    QString category; // "profiles", "glass_units"
    QString label;
    QString status; // "priced", "missing", "not_applicable"
    std::optional<double> purchaseTotal;
};

struct AiWorkspaceMaterialCosts {
    bool isHidden = true;
    QString status; // as of a purchase
    QList<AiWorkspaceMaterialCostLine> lines;
    std::optional<double> totalPurchasePrice;
    std::optional<QString> projectionFingerprint;
};

template <> QList<Field<AiWorkspacePurchaseLine>> Contract<AiWorkspacePurchaseLine>::fields();
template <> bool Contract<AiWorkspacePurchaseLine>::isConsistent(const AiWorkspacePurchaseLine& line);
template <> QList<Field<AiWorkspacePurchase>> Contract<AiWorkspacePurchase>::fields();
template <> bool Contract<AiWorkspacePurchase>::isConsistent(const AiWorkspacePurchase& purchase);
template <> QList<Field<AiWorkspaceMaterialCostLine>> Contract<AiWorkspaceMaterialCostLine>::fields();
template <> bool Contract<AiWorkspaceMaterialCostLine>::isConsistent(const AiWorkspaceMaterialCostLine& line);
template <> QList<Field<AiWorkspaceMaterialCosts>> Contract<AiWorkspaceMaterialCosts>::fields();
template <> bool Contract<AiWorkspaceMaterialCosts>::isConsistent(const AiWorkspaceMaterialCosts& costs);
