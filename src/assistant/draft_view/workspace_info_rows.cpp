/*
 * Builds the rows once, in the order in which they are read, and show() then only puts new texts
 * and logos into them. Nothing of an earlier draft remains, since each row is set on every call,
 * with empty values too.
 */
#include "assistant/draft_view/workspace_info_rows.h"

#include "assistant/draft_view/info_row.h"
#include "assistant/draft_view/workspace_info.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

// Appends to the layout of the widget, so the column must exist before the first call. The order
// of the calls is the order on the screen.
template <typename Row> Row* WorkspaceInfoRows::addInfoRow(const QString& label)
{
    auto* row = new Row(label);
    layout()->addWidget(row);
    return row;
}

WorkspaceInfoRows::WorkspaceInfoRows(QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 0);
    size_ = addInfoRow<InfoRow>(u"Размер"_s);
    construction_ = addInfoRow<InfoRow>(u"Конструкция"_s);
    scheme_ = addInfoRow<InfoRow>(u"Схема"_s);
    profile_ = addInfoRow<LogoInfoRow>(u"Профиль"_s);
    glass_ = addInfoRow<InfoRow>(u"Стеклопакет"_s);
    hardware_ = addInfoRow<LogoInfoRow>(u"Фурнитура"_s);
    finish_ = addInfoRow<InfoRow>(u"Отделка"_s);
    openings_ = addInfoRow<InfoRow>(u"Открывания"_s);
    readiness_ = addInfoRow<InfoRow>(u"Готовность"_s);
    // Added between two rows, to stand right below the readiness that it explains.
    reasons_ = new ElidedLabel({}, {.lines = 0});
    column->addWidget(reasons_);
    source_ = addInfoRow<InfoRow>(u"Источник"_s);
}

void WorkspaceInfoRows::show(const WorkspaceInfo& info)
{
    size_->setValue(info.size);
    construction_->setValue(info.construction);
    scheme_->setValue(info.scheme);
    profile_->setValue(info.profile.text);
    profile_->setMaker(info.profile.logo, info.profile.initials);
    glass_->setValue(info.glass);
    hardware_->setValue(info.hardware.text);
    hardware_->setMaker(info.hardware.logo, info.hardware.initials);
    finish_->setValue(info.finish);
    openings_->setValue(info.openings);
    readiness_->setValue(info.readiness);
    QStringList lines;
    for (const QString& reason : info.reasons)
        lines << u"• "_s + reason;
    reasons_->setText(lines.join(u'\n'));
    // Hidden when there are no reasons, so that the empty label takes no room between the rows.
    reasons_->setVisible(!lines.isEmpty());
    source_->setValue(info.source);
}
