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

    const QString& installationId() const { return installation_.id; }
    void show(const InstallationRecord& record); // as it is by now
    using QWidget::show;

protected:
    void changeEvent(QEvent* event) override;

private:
    void showStates();

    InstallationSummary installation_;
    QWidget* content_ = nullptr;
    StatusChip *status_ = nullptr, *confirmation_ = nullptr;
};
