/*
 * Shows a heading and, below it, one row for each branch with an icon, the label with the status
 * word, and an explaining sentence. A refresh hands the whole list to the keyed rows, which tell
 * rows apart by the branch label, and a row takes its look from the status code through
 * onboardingBranchStatusText.
 */
#include "catalogs/commissioning/branch_list.h"

#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

namespace {

class BranchRow : public QWidget {
public:
    BranchRow()
        : icon_(new IconView), title_(new ElidedLabel({}, {.weight = Weight::medium, .lines = 0})),
          sentence_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0}))
    {
        auto* row = rowIn(this, 10);
        row->addWidget(icon_, 0, Qt::AlignTop);
        auto* texts = addColumn(row, 2, 1);
        texts->addWidget(title_);
        texts->addWidget(sentence_);
    }

    // The constructor leaves both texts empty, so this must run before a row says anything. The
    // code "deferred" gives "<label> · отложено" with the schedule icon.
    void refresh(const HardwareBranchStatus& branch)
    {
        const BranchStatusText status = onboardingBranchStatusText(branch.status);
        icon_->setIcon(status.icon);
        icon_->setColor(status.color);
        title_->setText(branch.label + u" · "_s + status.word);
        sentence_->setText(status.sentence);
    }

private:
    IconView* icon_;
    ElidedLabel *title_, *sentence_;
};

} // namespace

BranchList::BranchList(QWidget* parent) : QWidget(parent), heading_(headingLabel({})), rows_(new KeyedRows({.gap = 10}))
{
    auto* column = columnIn(this, 12);
    column->addWidget(heading_);
    column->addWidget(rows_);
}

void BranchList::refresh(const QString& heading, const QList<HardwareBranchStatus>& branches)
{
    heading_->setText(heading);
    rows_->show(rowsOf(
        branches, &HardwareBranchStatus::label, [](const HardwareBranchStatus&) { return new BranchRow; },
        [](BranchRow* row, const HardwareBranchStatus& branch) { row->refresh(branch); }));
}
