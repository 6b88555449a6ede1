/*
 * Shows a row of tabs that scrolls sideways, with the current one underlined. setTabs reuses the
 * tab widgets by position, refills them and then applies the stored key again through setCurrent.
 * A click on another tab also goes through setCurrent and then emits chosen, which calls from code
 * do not.
 */
#include "ui/controls/tab_strip.h"

#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/pressable.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

#include <cmath>

using namespace Qt::StringLiterals;

static constexpr int tabIcon = 18, besideTabIcon = 6, tabPadding = 16, above = 10, below = 11, underline = 3;

class TabStrip::Tab : public Pressable {
public:
    Tab()
    {
        setCheckable(true);
        setAutoExclusive(true); // the arrow keys go from one to the next
        // The width is measured in bold even when the tab is drawn in medium, so choosing a tab
        // does not shift its neighbours.
        setFont(textFont(14, Weight::bold));
        setSizePolicy(QSizePolicy::Fixed, QSizePolicy::Fixed);
    }
    void set(const Choice& choice)
    {
        key = choice.key;
        icon_ = choice.icon;
        // A negative count means no number; zero is shown.
        setText(choice.count < 0 ? choice.text : u"%1 · %2"_s.arg(choice.text).arg(choice.count));
        setEnabled(choice.isEnabled);
        setObjectName(choice.elementKey);
        setHint(this, choice.hint);
    }
    QSize sizeHint() const override
    {
        const int text = int(std::ceil(QFontMetricsF(font()).horizontalAdvance(this->text())));
        return {
            text + 2 * tabPadding + (icon_.isEmpty() ? 0 : tabIcon + besideTabIcon), above + 20 + below + underline};
    }

    QString key;

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QRect inside = rect().adjusted(2, 2, -2, -underline - 2);
        QPainter painter(this);
        drawBox(painter, inside, 6, stateLayer(colors.text));
        const QColor ink = isChecked() ? colors.main : faded(colors.secondaryText, isEnabled() ? 1 : 0.45);
        QRectF line = QRectF(rect()).adjusted(0, above, 0, -below - underline);
        if (!icon_.isEmpty()) {
            drawIcon(painter, QRectF(tabPadding, line.center().y() - tabIcon / 2.0, tabIcon, tabIcon), icon_, ink);
            // The text is centred in what is left after 24 pixels. A text 60 wide makes the tab
            // 116 wide, so 92 remain, with 16 free on each side: the text starts at 40, just
            // behind padding, icon and gap.
            line.setLeft(tabIcon + besideTabIcon);
        }
        painter.setFont(textFont(14, isChecked() ? Weight::bold : Weight::medium));
        painter.setPen(ink);
        drawLine(painter, line, text(), Qt::AlignHCenter);
        if (isChecked())
            painter.fillRect(0, height() - underline, width(), underline, colors.main);
        if (showsFocus())
            drawFocusRing(painter, inside, 6, colors);
    }

private:
    QString icon_;
};

TabStrip::TabStrip(const QList<Choice>& tabs, QWidget* parent) : SidewaysRow(0, parent)
{
    row()->addStretch();
    setTabs(tabs);
}

void TabStrip::setTabs(const QList<Choice>& tabs)
{
    while (tabs_.size() > tabs.size())
        delete tabs_.takeLast();
    while (tabs_.size() < tabs.size()) {
        auto* tab = new Tab;
        // Inserted before the stretch, which stays last and keeps the tabs at the left.
        row()->insertWidget(int(tabs_.size()), tab);
        tabs_ << tab;
        // The tab is captured, not its key, because setTabs may give the same widget another key
        // later.
        connect(tab, &Tab::clicked, this, [this, tab] {
            // A copy, since a slot of chosen may call setTabs and rewrite the tab's key while the
            // signal still refers to it.
            const QString key = tab->key;
            if (key == current_)
                return;
            setCurrent(key);
            emit chosen(key);
        });
    }
    for (qsizetype i = 0; i < tabs.size(); ++i)
        tabs_[i]->set(tabs[i]);
    // The current key may now sit in another widget: when a, b, c becomes b, c with b current, the
    // check moves from the second tab to the first.
    setCurrent(current_);
}

void TabStrip::setCurrent(const QString& key)
{
    current_ = key;
    for (Tab* tab : tabs_) {
        const bool isCurrent = tab->key == key;
        // Scrolls only when the check is about to move here. A clicked tab is already checked by
        // then.
        if (isCurrent && !tab->isChecked())
            bringIntoView(tab);
        tab->setChecked(isCurrent);
    }
}

void TabStrip::paintEvent(QPaintEvent* event)
{
    QPainter painter(viewport());
    painter.fillRect(0, viewport()->height() - 1, viewport()->width(), 1, colorsOf(this).outline);
    // Ended before the base class paints, as two painters cannot be active on one widget.
    painter.end();
    SidewaysRow::paintEvent(event);
}
