#include "ui/pages/load_view.h"

#include "core/text.h"
#include "ui/display/busy_ring.h"
#include "ui/display/thin_progress.h"
#include "ui/layouts.h"
#include "ui/platform/announce.h"

using namespace Qt::StringLiterals;

LoadView::LoadView(QWidget* content, Reload reload, QWidget* parent)
    : QWidget(parent), content_(content), reload_(reload), waiting_(new QWidget), ring_(new BusyRing),
      failed_(new StatePanel), empty_(new StatePanel({.icon = u"inbox"_s, .text = u"Здесь пока ничего нет"_s})),
      errorLook_{
          .icon = u"error_outline"_s, .buttonText = u"Повторить"_s, .buttonIcon = u"refresh"_s, .isMainButton = true},
      bar_(new ThinProgress(2, this))
{
    setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    auto* middle = columnIn(waiting_, 0, {24, 24, 24, 24});
    middle->addStretch(2);
    middle->addWidget(ring_, 0, Qt::AlignHCenter);
    middle->addStretch(3);

    auto* column = columnIn(this, 0);
    for (QWidget* part : {waiting_, static_cast<QWidget*>(failed_), static_cast<QWidget*>(empty_), content_})
        column->addWidget(part);
    bar_->hide();
    connect(failed_, &StatePanel::pressed, this, &LoadView::retried);
    connect(empty_, &StatePanel::pressed, this, &LoadView::emptyPressed);
    showOnly(waiting_);
}

void LoadView::setWaitingText(const QString& text)
{
    ring_->setText(text);
}

void LoadView::setEmpty(const StatePanelOptions& options)
{
    empty_->set(options);
}

void LoadView::setErrorLook(const StatePanelOptions& options)
{
    errorLook_ = options;
}

void LoadView::show(bool isLoading, const QString& error, bool isEmpty)
{
    const bool isKept = reload_ != Reload::replacesContent && hasShown_;
    bar_->setVisible(isLoading && isKept);
    if (isLoading && !isKept)
        return showOnly(waiting_);
    if (!isLoading && !error.isEmpty() && (!isKept || reload_ == Reload::keepsContentUntilFailure)) {
        hasShown_ = false;
        StatePanelOptions look = errorLook_;
        look.text = capitalized(error);
        look.isError = true;
        failed_->set(look);
        if (failed_->isHidden())
            announce(look.text, this);
        return showOnly(failed_);
    }
    hasShown_ = true;
    showOnly(isEmpty ? empty_ : content_);
}

void LoadView::showOnly(QWidget* part)
{
    // Hidden first, so that the page never asks for the height of two parts.
    for (QWidget* other : {waiting_, static_cast<QWidget*>(failed_), static_cast<QWidget*>(empty_), content_})
        if (other != part)
            other->hide();
    part->show();
    bar_->raise();
}

void LoadView::resizeEvent(QResizeEvent* event)
{
    bar_->setGeometry(0, 0, width(), bar_->height());
    QWidget::resizeEvent(event);
}
