/*
 * Shows the rows of a section as lines of one row or of halves side by side. Rows are first
 * grouped into lines, then each line gets a key, and KeyedRows is given the functions that make
 * and refresh the view of a line. A decision travels the other way: the row view emits the value,
 * and the section adds the row's key.
 */
#include "catalogs/commissioning/onboarding_section_view.h"

#include "catalogs/commissioning/onboarding_row_view.h"
#include "ui/display/elided_label.h"
#include "ui/even_columns.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

namespace {

// One row, or two halves beside each other.
using OnboardingLine = QList<OnboardingRow>;

QList<OnboardingLine> linesOf(const QList<OnboardingRow>& rows)
{
    QList<OnboardingLine> lines;
    // A right half joins the line before it and any other row begins a new one: left half, right
    // half, whole line make two lines. A right half that comes first has nothing to join and
    // begins a line itself.
    for (const OnboardingRow& row : rows)
        if (row.place == RowPlace::rightHalf && !lines.isEmpty())
            lines.last().append(row);
        else
            lines.append({row});
    return lines;
}

// A row that turns into another kind gets a new control.
QString keyOfLine(const OnboardingLine& line)
{
    // Rows "a" of kind 0 and "b" of kind 1 give "a|0|b|1|". The key also changes when a half joins
    // or leaves the line.
    QString key;
    for (const OnboardingRow& row : line)
        key += u"%1|%2|"_s.arg(row.key, QString::number(int(row.kind)));
    return key;
}

// The heading stands above the controls; where there is room for all, before the two halves.
class OnboardingLineView : public QWidget {
public:
    // The first row decides for the whole line whether it is halved and has a heading. Both are
    // fixed here; refresh() changes the heading's text but not whether it is seen.
    explicit OnboardingLineView(const OnboardingLine& line)
        : heading_(new ElidedLabel({}, {.weight = Weight::medium, .lines = 0})),
          layout_(withGap(new QBoxLayout(QBoxLayout::TopToBottom, this), 8)),
          isHalved_(line.first().place != RowPlace::wholeLine), hasHeading_(!line.first().heading.isEmpty())
    {
        auto* cells = new QWidget;
        auto* columns = new EvenColumns(cells, {.columns = [this](int width) { return columnsFor(width); }});
        for (const OnboardingRow& row : line) {
            rows_.append(new OnboardingRowView(row));
            columns->addWidget(rows_.last());
        }
        layout_->addWidget(heading_);
        layout_->addWidget(cells, 1);
        heading_->setVisible(hasHeading_);
    }

    const QList<OnboardingRowView*>& rows() const { return rows_; }
    void refresh(const OnboardingLine& line)
    {
        heading_->setText(line.first().heading);
        // Relies on the line having as many rows as at construction, which holds as long as views
        // are reused only under an equal key.
        for (qsizetype i = 0; i < rows_.size(); ++i)
            rows_[i]->refresh(line[i]);
    }

protected:
    void resizeEvent(QResizeEvent* event) override
    {
        constexpr int roomForAll = 680, headingWidth = 150;
        // Only a halved line with a heading can put the heading at the side, and only from 680
        // pixels on.
        const bool isBeside = isHalved_ && hasHeading_ && width() >= roomForAll;
        layout_->setDirection(isBeside ? QBoxLayout::LeftToRight : QBoxLayout::TopToBottom);
        // Equal minimum and maximum pin the heading to 150 pixels. Below each other, both limits
        // are lifted again.
        heading_->setMinimumWidth(isBeside ? headingWidth : 0);
        heading_->setMaximumWidth(isBeside ? headingWidth : QWIDGETSIZE_MAX);
        QWidget::resizeEvent(event);
    }

private:
    int columnsFor(int width) const
    {
        constexpr int roomForTwo = 620;
        if (!isHalved_)
            return 1;
        // With a heading, the direction set in resizeEvent decides, not the width of the cells. At
        // 700 pixels the heading leaves them only about 540, less than roomForTwo, and yet the
        // halves stand side by side. Without a heading the width of the cells counts.
        return (hasHeading_ ? layout_->direction() == QBoxLayout::LeftToRight : width >= roomForTwo) ? 2 : 1;
    }

    ElidedLabel* heading_;
    QBoxLayout* layout_;
    QList<OnboardingRowView*> rows_;
    const bool isHalved_, hasHeading_;
};

} // namespace

OnboardingSectionView::OnboardingSectionView(QWidget* parent)
    : QWidget(parent), heading_(headingLabel({})),
      note_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})), lines_(new KeyedRows({.gap = 16}))
{
    auto* column = columnIn(this, 12);
    column->addWidget(heading_);
    column->addWidget(note_);
    column->addWidget(lines_);
}

void OnboardingSectionView::refresh(const OnboardingSection& section)
{
    heading_->setText(section.heading);
    note_->setText(section.note);
    note_->setVisible(!section.note.isEmpty());
    const auto make = [this](const OnboardingLine& line) {
        auto* view = new OnboardingLineView(line);
        // Connected once for each view. The key is copied into the lambda, because the line is
        // only borrowed for this call.
        for (qsizetype i = 0; i < line.size(); ++i)
            connect(view->rows()[i], &OnboardingRowView::decided, this,
                [this, key = line[i].key](const QString& value) { emit decided(key, value); });
        return view;
    };
    // The new views from make hold no values yet; these come in through the last function.
    lines_->show(rowsOf(linesOf(section.rows), &keyOfLine, make,
        [](OnboardingLineView* view, const OnboardingLine& line) { view->refresh(line); }));
}
