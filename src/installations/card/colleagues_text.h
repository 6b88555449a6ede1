#pragma once

#include "installations/card/installation_draft.h"

// What a colleague has written since the card was `shown`, and saving `mine` would replace: in the card's own words, a
// line for each. Empty: nothing.
QString colleaguesTextIn(
    const InstallationRecord& newest, const InstallationDraft& mine, const InstallationDraft& shown);

// How the card names the texts of the assignment, in the order of `assignmentTextKeys`.
const QStringList& assignmentTextLabels();
