#pragma once

#include "core/task.h"
#include "installations/records/installation_record.h"
#include "ui/dialogs/dialog.h"

#include <functional>

class StatusChip;

// One installation to read, for members who don't manage them.
class InstallationSummaryPanel : public DialogOf<bool> {
    Q_OBJECT

public:
    InstallationSummaryPanel(const InstallationRecord& record, std::function<Task<>()> openAssignmentPdf);

protected:
    void changeEvent(QEvent* event) override;

private:
    void showStates();

    InstallationSummary installation_;
    StatusChip *status_, *confirmation_;
};
