#include "assistant/assistant_page.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "assistant/chat_view/supervisor_chat_panel.h"
#include "assistant/draft_view/entrance_motion.h"
#include "assistant/draft_view/workspace_stage.h"
#include "assistant/workspace_tab_strip.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/pages/centred_layout.h"
#include "ui/pages/shell_menu.h"

#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int wideWindow = 720, widePage = 960, widestContent = 1480;
constexpr int leastSidePane = 340; // of the chat

// In a low page one above the other would leave the drawing no room: the smallest window is 1024 by 700.
bool standBeside(QSize page)
{
    constexpr int lowPage = 1000, leastLowPage = 860;
    return page.width() >= (page.height() < lowPage ? leastLowPage : widePage);
}

} // namespace

AssistantPage::AssistantPage(const Services& services)
    : services_(services), dialogs_(*this), notices_(*this), assistant_(services.api, dialogs_, notices_),
      orders_(services.api, assistant_, *this)
{
    auto* column = columnIn(this, 0);
    menuBar_ = new QWidget;
    menuBar_->setFixedHeight(48);
    auto* bar = rowIn(menuBar_, 0, {6, 0, 6, 0});
    menu_ = buildShellMenuButton();
    bar->addWidget(menu_);
    bar->addStretch();
    column->addWidget(menuBar_);

    auto* middle = new QWidget;
    column->addWidget(middle, 1);
    auto* content = new QWidget;
    content->setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    auto* centred = new CentredLayout(middle, widestContent);
    centred->setContentsMargins({});
    centred->addWidget(content);
    panes_ = withGap(new QBoxLayout(QBoxLayout::LeftToRight, content), 1);

    workspace_ = setElementKey(new QWidget, u"ai-tabbed-workspace"_s);
    auto* workspace = columnIn(workspace_, 0);
    tabs_ = new WorkspaceTabStrip;
    stage_ = new WorkspaceStage(assistant_, services_.preferences);
    workspace->addWidget(tabs_);
    workspace->addWidget(stage_, 1);
    chat_ = new SupervisorChatPanel(assistant_);
    panes_->addWidget(workspace_);
    panes_->addWidget(chat_);

    connect(tabs_, &WorkspaceTabStrip::selected, &assistant_, &AiAssistantController::activateWorkspaceTab);
    connect(tabs_, &WorkspaceTabStrip::closed, &assistant_, &AiAssistantController::dismissTab);
    connect(tabs_, &WorkspaceTabStrip::newDraftWanted, &assistant_, [this] { assistant_.openNewDraftTab(); });
    connect(&assistant_, &AiAssistantController::orderWanted, this,
        [this](const QString& location) { services_.navigation.push(location); }); // "back" leads to the conversation
    connect(&assistant_, &State::changed, this, &AssistantPage::refresh);
    connect(&services_.session, &SessionController::changed, this, &AssistantPage::followSession);
    followSession();
    refresh();
    chat_->focusInput(); // whoever comes here may begin to type
}

void AssistantPage::followSession()
{
    assistant_.setCanChat(canUseAiSupervisor(services_.session.state()));
}

void AssistantPage::refresh()
{
    tabs_->refresh(assistant_.tabs(), assistant_.canChat());
    stage_->refresh();
    chat_->refresh();
    arrange();
}

void AssistantPage::arrange()
{
    const bool isWide = window()->width() >= wideWindow;
    const bool isBeside = isWide && standBeside(size());
    const AiProductDraftTab* tab = assistant_.activeProductDraftTab();
    const bool hasStage = isBeside || (tab && tab->draft())
        || assistant_.activeArtifactTab(); // an invitation is worth no room of the conversation
    const bool hasTabs = assistant_.tabs().activeWorkspaceTab();
    menuBar_->setVisible(!isWide);
    tabs_->setVisible(hasTabs);
    stage_->setVisible(hasStage);
    workspace_->setVisible(hasTabs || hasStage);
    panes_->setDirection(isBeside ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
    panes_->setSpacing(isBeside ? 1 : hasStage ? 8 : 0);
    panes_->setStretch(0, isBeside ? 2 : !hasStage ? 0 : isWide ? 3 : 1);
    panes_->setStretch(1, isBeside || !isWide ? 1 : 2);
    chat_->setMinimumWidth(isBeside ? leastSidePane : 0);
    chat_->setCompact(isBeside || !isWide);
}

// Words typed after a button was pressed are meant for the conversation; their first blank would press it again.
void AssistantPage::keyPressEvent(QKeyEvent* event)
{
    const bool isCommand = event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    const QString text = event->text();
    if (isCommand || text.isEmpty() || !text.front().isLetterOrNumber())
        return Page::keyPressEvent(event);
    chat_->typeText(text);
}

void AssistantPage::showEvent(QShowEvent* event)
{
    Page::showEvent(event);
    if (!std::exchange(hasAppeared_, true))
        slideIn(workspace_, Qt::LeftEdge);
}

void AssistantPage::resizeEvent(QResizeEvent* event)
{
    Page::resizeEvent(event);
    arrange();
}

void AssistantPage::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.page);
    if (panes_->direction() == QBoxLayout::LeftToRight) // shows through the gap between them
        painter.fillRect(
            QRect(panes_->parentWidget()->mapTo(this, QPoint()), panes_->parentWidget()->size()), colors.outline);
}
