#pragma once

#include "core/merged_changes.h"
#include "installations/records/installation_record.h"

// What a colleague has written and the next save would replace, by the names that the card and its forms have for it, a
// line for each.
QString colleaguesText(QList<ReplacedValue> replaced, const QList<InstallationAssignee>& installers,
    const InstallationRecord& newest = {});

// How the card names the texts of the assignment, in the order of `assignmentTextKeys`.
const QStringList& assignmentTextLabels();
