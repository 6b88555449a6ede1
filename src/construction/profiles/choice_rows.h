#pragma once

#include "construction/position_draft.h"
#include "construction/production_data.h"

// One line of the chosen profiles: what it is, which element, how its section looks.
struct ProfileChoiceRow {
    ProfileSystemElementRole role = ProfileSystemElementRole::frame;
    QString title; // "Рама"
    std::optional<ProfileCatalogElement> element = {}; // as the catalog has it
    QString key = {}; // differs from row to row
    QString value = {}; // without an element
    QString hint = {};
    QString icon = {}; // while there is no drawing
    bool isOffered = true; // else only stored positions still have it
    bool isTappable = false; // another one can be chosen
    QString drawingUrl = {}; // a data URL
    bool isDrawingLoading = false;
    bool isDrawingFailed = false;
    int fillingThicknessMm = 0; // of a glazing bead
};

// Of the construction on the canvas, with the connectors of an assembled position.
QList<ProfileChoiceRow> buildProfileChoiceRows(const PositionDraft& draft, const ProductionData& production);

// The elements that can be chosen for a profile of the construction; for a glazing bead those that hold the filling.
QList<ProfileCatalogElement> profileElementChoicesForRole(const Construction& construction,
    const ProductionData& production, ProfileSystemElementRole role, int fillingThicknessMm = 0);

QString profileDrawingUrl(
    const ProfileCatalogElement& element, const ProductionData& production); // empty: not here yet
bool isProfileDrawingLoading(const ProfileCatalogElement& element, const ProductionData& production);
bool isProfileDrawingFailed(const ProfileCatalogElement& element, const ProductionData& production);
