#pragma once

#include "documents/document_outlet.h"
#include "installations/records/installation_line.h"

class InstallationCardState;

// What the server does with a saved installation. Each asks what there is to ask, saves the card first, and tells how
// it went. A question with a text stays open until the server has taken it.

Task<> startInstallation(InstallationCardState& card);
Task<> completeInstallation(InstallationCardState& card);
Task<> cancelInstallation(InstallationCardState& card);
Task<> confirmTechnicalAssignment(InstallationCardState& card);
Task<> confirmInstallationMaterials(InstallationCardState& card);
Task<> repriceInstallationMaterials(InstallationCardState& card);

// The card is busy until the document has been closed again.
Task<> openInstallationAssignmentPdf(InstallationCardState& card, DocumentOutlet& outlet, DocumentAction action);

// Those that the estimate lacks, or has another quantity of. None: the member knows why.
Task<QList<MaterialSuggestion>> suggestMaterialsFor(InstallationCardState& card);
// Of several lines of one material the largest takes the difference.
void addSuggestedMaterials(InstallationCardState& card, const QList<MaterialSuggestion>& suggestions);
