#include "documents/offer_versions/offer_version_row.h"

#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/theme/fonts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

// The number of the version in a circle.
class VersionMark : public QWidget {
public:
    VersionMark(const QString& version, bool isCurrent) : version_(version), isCurrent_(isCurrent)
    {
        setFixedSize(2 * radius, 2 * radius);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const QColor tint = isCurrent_ ? colors.main : colors.text;
        QPainter painter(this);
        drawBox(painter, rect(), radius, faded(tint, isCurrent_ ? 0.16 : 0.07));
        painter.setFont(textFont(12, Weight::bold));
        painter.setPen(isCurrent_ ? legible(colors.main, colors) : colors.secondaryText);
        drawLine(painter, rect().adjusted(2, 0, -2, 0), version_, Qt::AlignHCenter);
    }

private:
    static constexpr int radius = 17;

    QString version_;
    bool isCurrent_;
};

class CurrentVersionBadge : public QWidget {
public:
    CurrentVersionBadge()
    {
        constexpr int across = 8, down = 3;
        const QFontMetrics metrics(textFont(11, Weight::bold));
        setFixedSize(metrics.horizontalAdvance(text) + 2 * across, metrics.height() + 2 * down);
        setAccessibleName(text);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        drawBox(painter, rect(), height() / 2.0, colors.main);
        painter.setFont(textFont(11, Weight::bold));
        painter.setPen(colors.onMain);
        drawLine(painter, rect(), text, Qt::AlignHCenter);
    }

private:
    const QString text = u"текущее"_s;
};

} // namespace

OfferVersionRow::OfferVersionRow(const OfferVersion& version, bool isCurrent, QWidget* parent)
    : Pressable(parent), canBeOpened_(version.canBeOpened()),
      icon_(new IconView(canBeOpened_ ? u"open_in_new"_s : u"block"_s)), ring_(new BusyRing(20))
{
    const QString name = u"КП v"_s + version.version;
    const QString facts = describeOfferVersion(version);
    setText(name);
    setAccessibleDescription(facts);
    setFocusPolicy(canBeOpened_ ? Qt::StrongFocus : Qt::NoFocus);
    setCursor(canBeOpened_ ? Qt::PointingHandCursor : Qt::ArrowCursor);
    setSizePolicy(QSizePolicy::Preferred, QSizePolicy::Preferred); // a button would insist on the width of its texts

    QHBoxLayout* row = rowIn(this, 12, {8, 8, 8, 8});
    row->addWidget(new VersionMark(version.version, isCurrent));
    QVBoxLayout* texts = addColumn(row, 2, 1);
    QHBoxLayout* title = addRow(texts, 8);
    title->addWidget(new ElidedLabel(name, {.weight = Weight::medium}));
    if (isCurrent)
        title->addWidget(new CurrentVersionBadge);
    title->addStretch(1);
    constexpr int mostLines = 3; // the first of the two may need a second line
    texts->addWidget(new ElidedLabel(facts, {.size = 12, .color = &UiColors::secondaryText, .lines = mostLines}));
    row->addWidget(icon_);
    row->addWidget(ring_);
    ring_->hide();
}

void OfferVersionRow::setOpening(bool isOpening)
{
    ring_->setVisible(isOpening);
    icon_->setVisible(!isOpening);
}

void OfferVersionRow::paintEvent(QPaintEvent* /*event*/)
{
    QPainter painter(this);
    drawBox(painter, rect(), 6, stateLayer(colorsOf(this).text));
    if (showsFocus())
        drawFocusRing(painter, rect(), 6, colorsOf(this));
}
