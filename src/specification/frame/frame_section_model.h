#pragma once

#include "editing/position_facts.h"

inline const QString thresholdSectionKey = QStringLiteral("constructor-threshold-section"); // of its element

// Everything that the step "Каркас" shows.
struct FrameSectionModel {
    std::optional<ConstructorCatalogItem> system;
    QList<ConstructorCatalogItem> systems; // the chosen one first
    LaminationColor lamination = LaminationColor::none;
    LaminationType laminationType = LaminationType::none;
    std::optional<ProfileFinish> finish;
    QList<ProfileFinishOption> finishes;
    QString finishesError; // why there are no others to choose from
    OuterShape outline;
    double widthMm = 0;
    double heightMm = 0;
    bool areArchRulesLoaded = false; // how this production bends arches; also while they are on their way
    bool isDoor = false;
    DoorThreshold threshold;
    std::optional<double> thresholdHeightMm; // by the production's rule for this frame
    bool isThresholdOffered = false; // an aluminium one
    bool isThresholdReady = false;
    QString thresholdBlocker;
};

FrameSectionModel frameSectionModel(const PositionFacts& facts);

QList<ConstructorCatalogItem> profileSystemChoices(const PositionFacts& facts);

// Why a frame cannot stand on an aluminium threshold.
QStringList thresholdBlockers(const ConstructorCatalogItem& system, const QString& frameElementId);
bool isThresholdReady(const ConstructorCatalogItem& system, const QString& frameElementId);
