#include "specification/view/step_navigation_bar.h"

#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"

#include <QPainter>

using namespace Qt::StringLiterals;

static constexpr int compactWidth = 520, widthWithReason = 820, stepButtonHeight = 40;

StepNavigationBar::StepNavigationBar(QWidget* parent)
    : QWidget(parent), column_(columnIn(this, 6)), steps_(addRow(column_, 0)), actions_(withGap(new QHBoxLayout, 8)),
      back_(new Button({.text = u"Назад"_s, .icon = u"arrow_back"_s, .kind = ButtonKind::text})),
      next_(
          new Button({.text = u"Далее"_s, .iconAfter = u"arrow_forward"_s, .kind = ButtonKind::filled, .height = 40})),
      main_(new Button({.text = u"Сохранить"_s, .icon = u"check"_s, .kind = ButtonKind::filled, .height = 40})),
      draft_(new Button({.text = u"Сохранить черновик"_s, .kind = ButtonKind::text, .height = 40})),
      panel_(new IconButton({.icon = u"tune"_s, .hint = u"Параметры каркаса"_s, .kind = IconButtonKind::outlined})),
      blocker_(setElementKey(
          new IconView(u"error_outline"_s, 20, &UiColors::error), u"constructor-hidden-status-save-blocker"_s)),
      reason_(noteLabel({})), ring_(new BusyRing(20))
{
    reason_->setMaximumWidth(360);
    for (QHBoxLayout* row : {steps_, actions_})
        row->addStrut(stepButtonHeight); // as high without the button, while it saves
    steps_->addWidget(back_);
    steps_->addStretch();
    steps_->addWidget(panel_);
    steps_->addStretch();
    steps_->addLayout(actions_);
    for (QWidget* part : std::initializer_list<QWidget*>{reason_, draft_, blocker_, ring_, main_, next_})
        actions_->addWidget(part);
    connect(back_, &QAbstractButton::clicked, this, &StepNavigationBar::backPressed);
    connect(next_, &QAbstractButton::clicked, this, &StepNavigationBar::nextPressed);
    connect(draft_, &QAbstractButton::clicked, this, &StepNavigationBar::saveDraftPressed);
    connect(panel_, &QAbstractButton::clicked, this, &StepNavigationBar::panelPressed);
    connect(
        main_, &QAbstractButton::clicked, this, [this] { emit offer_.isAssembly ? completePressed() : savePressed(); });
    refresh();
}

void StepNavigationBar::show(const SpecStepBarModel& offer)
{
    if (std::exchange(offer_, offer) != offer)
        refresh();
}

void StepNavigationBar::refresh()
{
    const bool isLast = offer_.step == SpecStep::hardware;
    const bool isCompact = width() < compactWidth;
    const bool isAtRest = isLast && !offer_.isSaving;
    QWidget* const pressed = buttonWithFocus();
    const QStringList panels{u"Параметры каркаса"_s, u"Параметры заполнения"_s, u"Параметры фурнитуры"_s};
    back_->setVisible(offer_.canGoBack);
    panel_->setHint(panels[int(offer_.step)]);
    next_->setVisible(!isLast);
    next_->setEnabled(offer_.canGoNext);
    ring_->setVisible(isLast && offer_.isSaving);
    main_->setVisible(isAtRest);
    if (offer_.isAssembly)
        main_->setText(isCompact ? u"Завершить"_s : u"Завершить сборку"_s);
    else
        main_->setText(isCompact    ? u"Сохранить"_s
                : offer_.isExisting ? u"Сохранить изменения"_s
                                    : u"Сохранить позицию"_s);
    main_->setEnabled(offer_.isAssembly ? offer_.canComplete : offer_.canSave);
    draft_->setVisible(isAtRest && offer_.isAssembly && offer_.canSaveDraft);
    draft_->setText(isCompact ? u"Черновик"_s : u"Сохранить черновик"_s);
    const QString& missing = offer_.missingConnectorsNotice;
    const bool hasRoom = width() >= widthWithReason; // for the reason in two lines; else it is a hint
    const QString notice = !hasRoom && offer_.saveBlockedNotice.isEmpty() ? missing : offer_.saveBlockedNotice;
    blocker_->setVisible(isAtRest && !notice.isEmpty());
    setHint(blocker_, notice);
    reason_->setText(missing);
    reason_->setVisible(isAtRest && hasRoom && !missing.isEmpty());
    arrange();
    keepFocus(pressed);
}

QWidget* StepNavigationBar::buttonWithFocus() const
{
    for (QWidget* button : std::initializer_list<QWidget*>{back_, next_, main_, draft_})
        if (button->hasFocus())
            return button;
    return nullptr;
}

// A button that goes after it was pressed would leave the focus to its neighbour: one more Enter would lead back. The
// bar holds it until there is a way on, and keeps it from somebody who clicks: his next Enter isn't meant for the save.
void StepNavigationBar::keepFocus(QWidget* pressed)
{
    if (pressed && !(pressed->isVisibleTo(this) && pressed->isEnabled())) {
        leadsOn_ = pressed != back_;
        setFocus();
    }
    QWidget* const on = offer_.step == SpecStep::hardware ? main_ : next_;
    const bool isByKey = window()->testAttribute(Qt::WA_KeyboardFocusChange);
    if (leadsOn_ && isByKey && hasFocus() && on->isVisibleTo(this) && on->isEnabled())
        on->setFocus();
}

// A narrow bar has the ways to save in a row of their own.
void StepNavigationBar::arrange()
{
    const bool isCompact = width() < compactWidth;
    const int side = isCompact ? 4 : 24;
    column_->setContentsMargins(side, 11, side, 10);
    panel_->setVisible(isCompact);
    const bool isApart = isCompact && offer_.step == SpecStep::hardware && offer_.isAssembly;
    const bool stands = column_->indexOf(actions_) >= 0;
    if (isApart == stands)
        return;
    (isApart ? static_cast<QBoxLayout*>(steps_) : column_)->removeItem(actions_);
    actions_->setParent(nullptr);
    (isApart ? static_cast<QBoxLayout*>(column_) : steps_)->addLayout(actions_);
}

void StepNavigationBar::resizeEvent(QResizeEvent* /*event*/)
{
    refresh();
}

void StepNavigationBar::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.surface);
    painter.fillRect(0, 0, width(), 1, colors.outline);
}
