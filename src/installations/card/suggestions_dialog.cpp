#include "installations/card/suggestions_dialog.h"

#include "core/text.h"
#include "installations/settings/installation_material.h"
#include "ui/controls/check_row.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QString sumOf(const QList<MaterialSuggestion>& suggestions)
{
    double sum = 0;
    for (const MaterialSuggestion& suggestion : suggestions) {
        if (!suggestion.line.saleAmount)
            return u"Расчёт неполный"_s;
        sum += *suggestion.line.saleAmount;
    }
    return formatMoney(sum, 0, 2);
}

namespace {

class SuggestionsDialog : public DialogOf<QList<MaterialSuggestion>> {
public:
    explicit SuggestionsDialog(const QList<MaterialSuggestion>& suggestions)
        : DialogOf({.title = u"Предложенные материалы"_s, .width = 620, .gap = 0, .mostHeight = 640}),
          suggestions_(suggestions), sum_(new ElidedLabel({}, {.weight = Weight::bold}))
    {
        for (const MaterialSuggestion& suggestion : suggestions) {
            addSuggestion(suggestion);
            body()->addWidget(new Hairline);
        }
        auto* sum = new QWidget;
        auto* row = rowIn(sum, 12, {0, 12, 0, 4});
        row->addWidget(new ElidedLabel(u"Предварительная сумма"_s), 1);
        row->addWidget(sum_);
        body()->addWidget(sum);
        addCancelButton();
        const bool isAnyPresent = std::ranges::any_of(
            suggestions, [](const MaterialSuggestion& suggestion) { return suggestion.presentQuantity > 0; });
        apply_ = addButton(isAnyPresent
                ? ButtonOptions{.text = u"Применить"_s, .icon = u"check"_s, .kind = ButtonKind::filled}
                : ButtonOptions{.text = u"Добавить"_s, .icon = u"add"_s, .kind = ButtonKind::filled});
        connect(apply_, &Button::clicked, this, [this] { closeWith(wanted()); });
        apply_->setFocus();
        refresh();
    }

private:
    void addSuggestion(const MaterialSuggestion& suggestion)
    {
        const InstallationLine& line = suggestion.line;
        InstallationLine present = line;
        present.quantity = suggestion.presentQuantity;
        const QString before = present.quantity > 0 ? quantityText(present) + u" → "_s : QString();
        auto* choice = new CheckRow({.text = line.name,
            .hint = before + quantityText(line) + u" · "_s + suggestionRuleLabel(suggestion.suggestionRule)});
        choice->setChecked(suggestion.presentQuantity < line.quantity);
        connect(choice, &CheckRow::toggled, this, [this] { refresh(); });
        choices_.append(choice);
        QHBoxLayout* row = addRow(body(), 12);
        row->addWidget(choice, 1);
        row->addWidget(new ElidedLabel(line.saleAmount ? formatMoney(*line.saleAmount, 0, 2) : u"Цена не задана"_s));
    }

    QList<MaterialSuggestion> wanted() const
    {
        QList<MaterialSuggestion> wanted;
        for (qsizetype i = 0; i < suggestions_.size(); ++i)
            if (choices_[i]->isChecked())
                wanted.append(suggestions_[i]);
        return wanted;
    }

    void refresh()
    {
        sum_->setText(sumOf(wanted()));
        apply_->setEnabled(!wanted().isEmpty());
    }

    const QList<MaterialSuggestion> suggestions_;
    QList<CheckRow*> choices_; // one for each
    ElidedLabel* sum_;
    Button* apply_;
};

} // namespace

Task<QList<MaterialSuggestion>> showSuggestedMaterials(QWidget& opener, QList<MaterialSuggestion> suggestions)
{
    co_return (co_await openDialog(opener, new SuggestionsDialog(suggestions))).value_or(QList<MaterialSuggestion>());
}
