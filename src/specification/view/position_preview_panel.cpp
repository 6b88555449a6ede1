#include "specification/view/position_preview_panel.h"

#include "ui/controls/card.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

struct StateLook {
    QString icon;
    QColor UiColors::*color;
};

StateLook lookOf(SpecificationSummaryItemState state)
{
    switch (state) {
    case SpecificationSummaryItemState::selected:
        return {u"check_circle_outline"_s, &UiColors::accent};
    case SpecificationSummaryItemState::defaultValue:
        return {u"radio_button_checked"_s, &UiColors::accent};
    case SpecificationSummaryItemState::pending:
        return {u"hourglass_empty"_s, &UiColors::attention};
    case SpecificationSummaryItemState::checking:
        return {u"sync"_s, &UiColors::attention};
    case SpecificationSummaryItemState::warning:
        return {u"error_outline"_s, &UiColors::error};
    }
    return {};
}

class PreviewLineTile : public Card {
public:
    PreviewLineTile()
        : Card({.isClickable = true, .padding = 0}), icon_(new IconView({}, 16)),
          title_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 3})),
          value_(new ElidedLabel({}, {.size = 12, .lines = 6})),
          hint_(new ElidedLabel({}, {.size = 11, .color = &UiColors::secondaryText, .lines = 2})),
          chevron_(new IconView(u"chevron_right"_s, 16))
    {
        auto* row = rowIn(this, 8, {8, 7, 8, 7});
        row->addWidget(icon_, 0, Qt::AlignTop);
        auto* column = addColumn(row, 2, 1);
        for (QWidget* text : {title_, value_, hint_})
            column->addWidget(text);
        row->addWidget(chevron_, 0, Qt::AlignVCenter);
    }

    void show(const SpecificationSummaryItem& line)
    {
        const StateLook look = lookOf(line.state);
        icon_->setIcon(look.icon);
        icon_->setColor(look.color);
        title_->setText(line.isInline ? line.title + u": "_s + line.value : line.title);
        QStringList values = line.details;
        if (!line.isInline && !line.value.trimmed().isEmpty())
            values.prepend(line.value);
        value_->setText(values.join(u'\n'));
        value_->setVisible(!values.isEmpty());
        hint_->setText(line.note);
        hint_->setVisible(!line.note.trimmed().isEmpty());
        chevron_->setVisible(line.opens.has_value());
        setClickable(line.opens.has_value());
        setAccessibleName((QStringList{title_->text()} + values).join(u", "_s));
    }
    using Card::show;

private:
    IconView* icon_;
    ElidedLabel *title_, *value_, *hint_;
    IconView* chevron_;
};

} // namespace

PositionPreviewPanel::PositionPreviewPanel(QWidget* parent)
    : QWidget(parent), icon_(new IconView({}, 16)),
      summary_(new ElidedLabel({}, {.size = 12, .weight = Weight::bold, .lines = 2})), rows_(new KeyedRows({.gap = 4}))
{
    setElementKey(this, u"constructor-position-preview"_s);
    auto* column = columnIn(this, 10, {12, 12, 12, 12});
    auto* head = addRow(column, 8);
    head->addWidget(new IconView(u"fact_check"_s, 18, &UiColors::accent));
    head->addWidget(new ElidedLabel(u"Предпросмотр позиции"_s, {.size = 13, .weight = Weight::bold}), 1);
    auto* state = addRow(column, 8);
    state->addWidget(icon_, 0, Qt::AlignTop);
    state->addWidget(summary_, 1);
    column->addWidget(new Divider);
    column->addWidget(rows_);
    column->addStretch();
}

void PositionPreviewPanel::show(const SpecificationSummary& summary)
{
    if (summary == shown_)
        return;
    shown_ = summary;
    const StateLook look = lookOf(summary.hintState);
    icon_->setIcon(look.icon);
    icon_->setColor(look.color);
    summary_->setText(summary.hint);
    const auto make = [this](const SpecificationSummaryItem& line) {
        auto* tile = setElementKey(new PreviewLineTile, line.key);
        connect(tile, &QAbstractButton::clicked, this, [this, key = line.key] {
            for (const SpecificationSummaryItem& item : shown_.items)
                if (item.key == key && item.opens)
                    emit stepPressed(*item.opens, item.place);
        });
        return tile;
    };
    const auto refresh = [](PreviewLineTile* tile, const SpecificationSummaryItem& line) { tile->show(line); };
    rows_->show(rowsOf(summary.items, &SpecificationSummaryItem::key, make, refresh));
}

void PositionPreviewPanel::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    drawBox(painter, rect(), 8, colors.page, colors.outline);
}
