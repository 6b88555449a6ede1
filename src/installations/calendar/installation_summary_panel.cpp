#include "installations/calendar/installation_summary_panel.h"

#include "installations/calendar/installation_summary_rows.h"
#include "installations/records/installation_display.h"
#include "ui/controls/connect_work.h"
#include "ui/controls/copyable_label.h"
#include "ui/controls/icon_button.h"
#include "ui/display/detail_line.h"
#include "ui/display/divider.h"
#include "ui/display/status_chip.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

#include <QEvent>

using namespace Qt::StringLiterals;

static void addSummaryRows(QBoxLayout* body, const QList<InstallationSummaryRow>& rows)
{
    auto* column = addColumn(body, 0);
    for (const auto& [icon, text] : rows) {
        auto* label = new CopyableLabel({.lines = 0});
        label->setText(text);
        column->addWidget(new DetailLine(icon, label));
    }
}

static QList<InstallationSummaryRow> siteRows(const InstallationSummary& installation)
{
    const QString phone = installation.contactPhone.isEmpty() ? installation.clientPhone : installation.contactPhone;
    QList<InstallationSummaryRow> rows{{u"person"_s, installation.clientName},
        {u"calendar_month"_s, installationDateText(installation)}, {u"place"_s, siteText(installation)},
        {u"engineering"_s,
            installation.assigneeName.isEmpty() ? u"Монтажник не назначен"_s : installation.assigneeName}};
    if (!phone.isEmpty())
        rows.append({u"phone"_s, phone});
    return rows;
}

static QList<InstallationSummaryRow> confirmationRows(const InstallationSummary& installation)
{
    const QString done = u"check_circle"_s;
    return {installation.isTaskConfirmed
            ? InstallationSummaryRow{done, u"Техническое задание подтверждено"_s}
            : InstallationSummaryRow{u"assignment"_s, u"Техническое задание ожидает подтверждения"_s},
        installation.areMaterialsConfirmed
            ? InstallationSummaryRow{done, u"Материалы подтверждены"_s}
            : InstallationSummaryRow{u"inventory_2"_s, u"Материалы ожидают подтверждения"_s}};
}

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
    show(record);
}

void InstallationSummaryPanel::show(const InstallationRecord& record)
{
    if (content_ && record.summary.raw == installation_.raw)
        return;
    installation_ = record.summary;
    auto* content = new QWidget;
    QVBoxLayout* column = columnIn(content, body()->spacing());
    status_ = new StatusChip;
    confirmation_ = new StatusChip;
    auto* states = new QWidget;
    auto* flow = new FlowLayout(states);
    flow->addWidget(status_);
    flow->addWidget(confirmation_);
    column->addWidget(states);
    addSummaryRows(column, siteRows(installation_));
    column->addWidget(new Divider);
    addSummaryRows(column, confirmationRows(installation_));
    column->addWidget(headingLabel(u"Изделия"_s));
    addSummaryRows(column, orderProductRows(installation_));
    column->addWidget(headingLabel(u"Техническое задание"_s));
    addSummaryRows(column, assignmentSectionRows(record));
    column->addWidget(headingLabel(u"Работы и материалы"_s));
    addSummaryRows(column, lineRows(record));
    if (record.lines.isEmpty())
        column->addWidget(new ElidedLabel(u"Строки не добавлены"_s, {.color = &UiColors::secondaryText}));
    delete std::exchange(content_, content);
    body()->addWidget(content);
    showStates();
}

void InstallationSummaryPanel::showStates()
{
    const UiColors& colors = colorsOf(this);
    const InstallationCalendarTone tone = calendarToneOf(installation_);
    status_->set({.text = toneStatusLabel(installation_, tone), .color = toneColor(tone, colors)});
    confirmation_->set({.text = confirmationText(installation_),
        .color = confirmationColor(installation_, colors),
        .icon = u"inventory_2"_s});
}

void InstallationSummaryPanel::changeEvent(QEvent* event)
{
    if (event->type() == QEvent::PaletteChange)
        showStates();
    DialogOf::changeEvent(event);
}
