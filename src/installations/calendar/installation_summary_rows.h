#pragma once

#include "installations/records/installation_record.h"

// What the panel of an installation says, line by line.

struct InstallationSummaryRow {
    QString icon;
    QString text;

    bool operator==(const InstallationSummaryRow&) const = default;
};

QString siteText(const InstallationSummary& installation); // "Казань, Пушкина 1 · этаж 3 · есть лифт"
QList<InstallationSummaryRow> orderProductRows(const InstallationSummary& installation);
QList<InstallationSummaryRow> assignmentSectionRows(const InstallationRecord& record);
QList<InstallationSummaryRow> lineRows(const InstallationRecord& record); // works and materials
