/*
 * Lays the program's content and a page that demands an update over the same rectangle, and shows
 * one of the two as isIncompatible() says. On changed() from the controller, refresh() rewrites
 * the texts and swaps them. Closing the gate remembers the focused widget, and opening it gives
 * the focus back. The buttons only call the controller, whose next changed() brings the outcome
 * here.
 */
#include "app/updates/critical_update_gate.h"

#include "app/updates/client_update.h"
#include "ui/controls/button.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

#include <QApplication>
#include <QPainter>

using namespace Qt::StringLiterals;

CriticalUpdateGate::CriticalUpdateGate(UpdateController& updates, QWidget* content, QWidget* parent)
    : QWidget(parent), updates_(updates), content_(content), gate_(new QWidget(this)),
      description_(new ElidedLabel({}, {.lines = 0, .alignment = Qt::AlignHCenter})),
      version_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .alignment = Qt::AlignHCenter})),
      problem_(new ElidedLabel({}, {.color = &UiColors::error, .lines = 0, .alignment = Qt::AlignHCenter})),
      check_(new Button({.text = u"Проверить ещё раз"_s, .icon = u"refresh"_s, .kind = ButtonKind::text}))
{
    // From here on this widget owns the content. Changing the parent also hides it, and the first
    // refresh() decides whether it shows again.
    content->setParent(this);
    auto* page = new ScrollPage({.mostWidth = 560});
    columnIn(gate_, 0)->addWidget(page);
    auto* card = new Card({.isRaised = true, .padding = 40});
    // Equal stretches above and below keep the card in the middle.
    page->content()->addStretch(1);
    page->content()->addWidget(card);
    page->content()->addStretch(1);

    QVBoxLayout* column = columnIn(card, 16);
    column->addWidget(new IconView(u"system_update_alt"_s, 56), 0, Qt::AlignHCenter);
    column->addWidget(new ElidedLabel(u"Требуется обновление Rivton"_s,
        {.size = 24, .weight = Weight::bold, .lines = 0, .alignment = Qt::AlignHCenter}));
    column->addWidget(description_);
    column->addWidget(version_);
    auto* update =
        new Button({.text = u"Обновить сейчас"_s, .icon = u"download"_s, .kind = ButtonKind::filled, .height = 44});
    column->addWidget(update, 0, Qt::AlignHCenter);
    column->addWidget(check_, 0, Qt::AlignHCenter);
    column->addWidget(problem_);
    connect(update, &Button::clicked, &updates_, &UpdateController::openClientDownload);
    // With true, a former dismissal is lifted as well, so the banner can show if this check ends
    // as available.
    connect(check_, &Button::clicked, &updates_, [this] { updates_.checkForClientUpdate(true); });
    connect(&updates_, &UpdateController::changed, this, &CriticalUpdateGate::refresh);
    // The signal tells only of later changes, so the present state is read once here.
    refresh();
}

void CriticalUpdateGate::refresh()
{
    // Not taken from the status: that reads checking during a repeated check, and the gate would
    // open for a moment.
    const bool isClosed = updates_.isIncompatible();
    const auto& manifest = updates_.manifest();
    const bool isDescribed = manifest && !manifest->description.isEmpty();
    description_->setText(isDescribed ? manifest->description : u"Эта версия больше не совместима с сервером."_s);
    version_->setText(manifest ? u"Доступна версия "_s + manifest->latestLabel() : QString());
    check_->setBusy(updates_.status() == ClientUpdateStatus::checking);
    const bool isUnavailable = updates_.status() == ClientUpdateStatus::unavailable;
    // A failed check goes before a download problem, of which there is only one line to show.
    problem_->setText(isUnavailable ? u"Сервер обновлений сейчас недоступен."_s : updates_.downloadProblem());
    problem_->setVisible(!problem_->text().isEmpty());
    gate_->setVisible(isClosed);
    // The content is visible only on the first refresh after closing. Later ones skip this, or
    // they would store a widget of the gate as the one to return to. The focus has to be read
    // before the content is hidden, because hiding moves it.
    if (isClosed && content_->isVisible()) {
        focusBelow_ = QApplication::focusWidget();
        gate_->setFocus(); // else it would go to a button, with a ring around it
    }
    content_->setVisible(!isClosed); // hidden pages take no keys
    // Comes after the content is shown, since a hidden widget cannot take the focus at once. The
    // pointer is null if the widget was destroyed meanwhile, and it is emptied so that the focus
    // returns only once.
    if (!isClosed && focusBelow_)
        std::exchange(focusBelow_, nullptr)->setFocus();
}

void CriticalUpdateGate::resizeEvent(QResizeEvent*)
{
    // No layout holds these two, so both get the full size by hand.
    content_->setGeometry(rect());
    gate_->setGeometry(rect());
}

void CriticalUpdateGate::paintEvent(QPaintEvent*)
{
    QPainter(this).fillRect(rect(), colorsOf(this).page);
}
