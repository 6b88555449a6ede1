/*
 * Shows a strip with the update text and two buttons, and reads its text and visibility from the
 * controller again on changed(). Putting the update off and opening the download are left to the
 * controller, whose changed() then hides the strip or alters its text.
 */
#include "app/updates/update_banner.h"

#include "app/updates/client_update.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"

#include <QPainter>

using namespace Qt::StringLiterals;

UpdateBanner::UpdateBanner(UpdateController& updates, QWidget* parent)
    : QWidget(parent), updates_(updates), text_(new ElidedLabel({}, {.lines = 2}))
{
    auto* later = new Button({.text = u"Позже"_s, .kind = ButtonKind::text, .height = 32});
    auto* now = new Button({.text = u"Обновить сейчас"_s, .kind = ButtonKind::filled, .height = 32});
    QHBoxLayout* row = rowIn(this, 12, {16, 6, 16, 6});
    row->addWidget(new IconView(u"system_update_alt"_s, 20));
    row->addWidget(text_, 1);
    row->addWidget(later);
    row->addWidget(now);
    connect(later, &Button::clicked, &updates_, &UpdateController::dismissUpdateBanner);
    connect(now, &Button::clicked, &updates_, &UpdateController::openClientDownload);
    connect(&updates_, &UpdateController::changed, this, &UpdateBanner::refresh);
    // Hides the strip explicitly while there is nothing to tell, or it would appear together with
    // its parent.
    refresh();
}

void UpdateBanner::refresh()
{
    const QString version = updates_.manifest() ? updates_.manifest()->latestVersion : QString();
    // A download problem takes the place of the offer until the next check or a successful opening
    // clears it.
    text_->setText(updates_.downloadProblem().isEmpty()
            ? u"Доступно обновление Rivton %1. Оно установится после закрытия приложения."_s.arg(version)
            : updates_.downloadProblem());
    setVisible(updates_.showsBanner());
}

void UpdateBanner::paintEvent(QPaintEvent*)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), mixed(colors.surface, colors.accent, 0.1));
    // Drawn after the background, which would otherwise cover this bottom line.
    painter.fillRect(0, height() - 1, width(), 1, colors.outline);
}
