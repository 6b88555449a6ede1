#pragma once

#include "installations/records/installation_record.h"

// What the panel of an installation says, line by line.

struct SummaryRow {
    QString icon;
    QString text;

    bool operator==(const SummaryRow&) const = default;
};

QString siteText(const InstallationSummary& installation); // "Казань, Пушкина 1 · этаж 3 · есть лифт"
QList<SummaryRow> orderProductRows(const InstallationSummary& installation);
QList<SummaryRow> assignmentSectionRows(const InstallationRecord& record);
QList<SummaryRow> lineRows(const InstallationRecord& record); // works and materials
