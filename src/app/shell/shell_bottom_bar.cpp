#include "app/shell/shell_bottom_bar.h"

#include "ui/layouts.h"
#include "ui/pressable.h"
#include "ui/theme/animate.h"
#include "ui/theme/colors.h"
#include "ui/theme/fonts.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QPainter>

namespace {

class Item : public Pressable {
public:
    explicit Item(const ShellDestination& destination) : destination_(destination)
    {
        setAccessibleName(destination.label);
        setObjectName("bottom-" + destination.path.sliced(1));
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Expanding);
    }
    void setSelected(bool isSelected)
    {
        isSelected_ = isSelected;
        setAccessibleDescription(isSelected ? QStringLiteral("Выбрано") : QString());
        update();
    }
    QSize sizeHint() const override { return {72, 63}; }

protected:
    void paintEvent(QPaintEvent*) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        painter.setRenderHint(QPainter::Antialiasing);
        const QRectF pill((width() - 46) / 2.0, 8, 46, 28);
        if (isSelected_)
            drawBox(painter, pill, 14, colors.bottomBar.indicator);
        if (showsFocus())
            drawFocusRing(painter, QRectF(rect()).adjusted(2, 2, -2, -2), 8, colors);
        drawIcon(painter, {pill.center() - QPointF(10.5, 10.5), QSizeF(21, 21)},
            isSelected_ ? destination_.selectedIcon : destination_.icon,
            isSelected_ ? colors.bottomBar.chosenIcon : legible(colors.bottomBar.other, colors));
        painter.setFont(textFont(11, isSelected_ ? Weight::bold : Weight::medium));
        painter.setPen(isSelected_ ? colors.bottomBar.chosenText : legible(colors.bottomBar.other, colors));
        const QString label = destination_.shortLabel.isEmpty() ? destination_.label : destination_.shortLabel;
        painter.drawText(QRectF(2, 38, width() - 4, 18), Qt::AlignCenter,
            painter.fontMetrics().elidedText(label, Qt::ElideRight, width() - 4));
    }

private:
    ShellDestination destination_;
    bool isSelected_ = false;
};

} // namespace

ShellBottomBar::ShellBottomBar(QWidget* parent) : QWidget(parent), row_(rowIn(this, 0, {0, 1, 0, 0}))
{
    setFixedHeight(64);
}

void ShellBottomBar::show(const QList<ShellDestination>& destinations, const QString& path)
{
    QStringList paths;
    for (const ShellDestination& destination : destinations)
        paths.append(destination.path);
    if (paths != paths_) {
        paths_ = paths;
        while (QLayoutItem* item = row_->takeAt(0)) {
            item->widget()->deleteLater();
            delete item;
        }
        for (const ShellDestination& destination : destinations) {
            auto* item = new Item(destination);
            connect(item, &QAbstractButton::clicked, this, [this, to = destination.path] { emit chosen(to); });
            row_->addWidget(item, 1);
        }
    }
    for (int i = 0; i < destinations.size(); ++i)
        static_cast<Item*>(row_->itemAt(i)->widget())->setSelected(isDestinationSelected(destinations[i], path));
}

void ShellBottomBar::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    painter.fillRect(rect(), colorsOf(this).bottomBar.background);
    painter.fillRect(0, 0, width(), 1, colorsOf(this).outline);
}
