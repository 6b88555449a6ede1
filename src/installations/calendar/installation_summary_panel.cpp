#include "installations/calendar/installation_summary_panel.h"

#include "ui/controls/connect_work.h"
#include "ui/controls/icon_button.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

InstallationSummaryPanel::InstallationSummaryPanel(
    const InstallationRecord& record, std::function<Task<>()> openAssignmentPdf)
    : DialogOf({.title = u"Монтаж · "_s + record.summary.orderNumber,
        .width = 560,
        .sheetShare = 82,
        .isTall = true,
        .mostHeight = 620})
{
    auto* pdf = new IconButton({.icon = u"picture_as_pdf"_s, .hint = u"Монтажное задание PDF"_s});
    connectWork(pdf, &IconButton::clicked, this, std::move(openAssignmentPdf));
    header()->addWidget(pdf, 0, Qt::AlignTop);
}
