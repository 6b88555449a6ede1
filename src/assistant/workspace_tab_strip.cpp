#include "assistant/workspace_tab_strip.h"

#include "assistant/drafts/product_draft_tab.h"
#include "drawing/pictograms/workspace_decoration.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/focus/second_press.h"
#include "ui/layouts.h"
#include "ui/sideways_row.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int stripHeight = 48, bubbleHeight = 40, bubbleCorner = 12;
constexpr int around = (stripHeight - bubbleHeight) / 2; // room for the shadow of the tab in front

// The names of a tab's parts end with the number of its draft, or with its id.
QString keyOf(const AiWorkspaceTab& tab, const QString& part)
{
    const auto* draft = qobject_cast<const AiProductDraftTab*>(&tab);
    return draft ? u"ai-product-tab-%1-%2"_s.arg(part).arg(draft->draftNumber())
                 : u"ai-artifact-tab-%1-%2"_s.arg(part, tab.id());
}

// The soft shadow that raises the tab in front.
void drawGlow(QPainter& painter, const QRectF& box, const QColor& color)
{
    for (int reach = around; reach > 0; --reach)
        drawBox(painter, box.adjusted(-reach, 1 - reach, reach, reach), bubbleCorner + reach, faded(color, 0.07));
}

} // namespace

class WorkspaceTabStrip::Bubble : public Pressable {
public:
    explicit Bubble(const AiWorkspaceTab& tab) : tabId(tab.id())
    {
        setElementKey(this, keyOf(tab, u"select"_s));
        setCheckable(true);
        setFixedHeight(stripHeight);
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
        auto* row = rowIn(this, 0, {14 + around, around, around, around});
        title_ = new ElidedLabel(tab.title());
        title_->setAttribute(Qt::WA_TransparentForMouseEvents);
        row->addWidget(title_);
        close = new IconButton(
            {.icon = u"close"_s, .hint = u"Закрыть "_s + tab.title(), .size = bubbleHeight, .iconSize = 18});
        row->addWidget(setElementKey(close, keyOf(tab, u"close"_s)));
        setAccessibleName(tab.title());
    }

    void setActive(bool isActive)
    {
        setChecked(isActive);
        title_->setLook({.weight = isActive ? Weight::bold : Weight::normal,
            .color = isActive ? &UiColors::text : &UiColors::secondaryText});
        setAccessibleName(title_->text() + (isActive ? u", выбрана"_s : QString()));
        updateGeometry();
    }

    QSize sizeHint() const override { return layout()->sizeHint(); }
    QSize minimumSizeHint() const override { return sizeHint(); }

    const QString tabId;
    IconButton* close;

protected:
    void nextCheckState() override { } // whoever owns the tabs says which is in front
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        const QRectF box = rect().adjusted(around, around, -around, -around);
        if (isChecked())
            drawGlow(painter, box, colors.accent);
        drawBox(painter, box, bubbleCorner, isChecked() ? mixed(colors.surface, colors.main, 0.08) : colors.surface,
            isChecked() ? QColor() : colors.outline);
        drawBox(painter, box, bubbleCorner, stateLayer(colors.text));
        if (showsFocus()) { // inside the ring of the tab in front, which looks much the same
            const int inset = isChecked() ? 4 : 0;
            drawFocusRing(painter, box.adjusted(inset, inset, -inset, -inset), bubbleCorner - inset, colors);
        }
        if (!isChecked())
            return;
        painter.translate(box.topLeft());
        WorkspaceTabHighlightPainter{.firstAccent = colors.main, .secondAccent = colors.accent}.paint(
            painter, box.size());
    }

private:
    ElidedLabel* title_;
};

WorkspaceTabStrip::WorkspaceTabStrip(QWidget* parent) : QWidget(parent)
{
    setElementKey(this, u"ai-artifact-tab-strip"_s);
    setFixedHeight(stripHeight);
    auto* row = rowIn(this, 4, {8, 0, 8, 0});
    row_ = new SidewaysRow(0);
    row_->row()->addStretch();
    row->addWidget(row_, 1);
    add_ = new IconButton({.icon = u"add"_s, .hint = u"Новый черновик"_s, .size = stripHeight});
    row->addWidget(setElementKey(add_, u"ai-product-tab-add"_s));
    ignoreSecondPress(add_);
    connect(add_, &IconButton::clicked, this, &WorkspaceTabStrip::newDraftWanted);
}

void WorkspaceTabStrip::refresh(const AiWorkspaceTabs& tabs, bool mayAdd)
{
    const QList<AiWorkspaceTab*> open = tabs.workspaceTabsSnapshot();
    bubbles_.removeIf([&](Bubble* bubble) {
        const bool isGone = !tabs.tab(bubble->tabId);
        if (isGone) {
            bubble->hide();
            bubble->deleteLater();
        }
        return isGone;
    });
    for (const AiWorkspaceTab* tab : open) {
        if (std::ranges::find(bubbles_, tab->id(), &Bubble::tabId) != bubbles_.end())
            continue;
        auto* bubble = new Bubble(*tab);
        row_->row()->insertWidget(int(bubbles_.size()), bubble);
        bubbles_ << bubble;
        connect(bubble, &Bubble::clicked, this, [this, id = tab->id()] { emit selected(id); });
        connect(bubble->close, &IconButton::clicked, this, [this, id = tab->id()] { emit closed(id); });
    }
    for (Bubble* bubble : std::as_const(bubbles_)) {
        const bool isActive = bubble->tabId == tabs.activeTabId();
        if (isActive && !bubble->isChecked())
            row_->bringIntoView(bubble);
        bubble->setActive(isActive);
    }
    add_->setEnabled(mayAdd && !tabs.isFull());
    add_->setHint(tabs.isFull() ? u"Достигнут лимит 8 рабочих вкладок"_s : u"Новый черновик"_s);
}

void WorkspaceTabStrip::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), colors.surface);
    painter.fillRect(0, height() - 1, width(), 1, colors.outline);
}
