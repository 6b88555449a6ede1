#include "installations/card/suggestions_dialog.h"

#include "core/text.h"
#include "installations/settings/installation_material.h"
#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/layouts.h"
#include "ui/lists/list_row.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static ListRow* suggestionRow(const MaterialSuggestion& suggestion)
{
    const InstallationLine& line = suggestion.line;
    InstallationLine present = line;
    present.quantity = suggestion.presentQuantity;
    const QString before = present.quantity > 0 ? quantityText(present) + u" → "_s : QString();
    return new ListRow({.title = line.name,
        .titleLines = 2,
        .detail = before + quantityText(line) + u" · "_s + suggestionRuleLabel(suggestion.suggestionRule),
        .icon = u"inventory_2"_s,
        .value = line.saleAmount ? formatMoney(*line.saleAmount, 0, 2) : u"Цена не задана"_s,
        .isClickable = false});
}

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

Task<bool> showSuggestedMaterials(QWidget& opener, QList<MaterialSuggestion> suggestions)
{
    auto* dialog =
        new DialogOf<bool>({.title = u"Предложенные материалы"_s, .width = 620, .gap = 0, .mostHeight = 640});
    constexpr int rowPadding = 12, side = 24; // the rows' texts stand under the title
    dialog->body()->setContentsMargins(side - rowPadding, 4, side - rowPadding, 8);
    for (const MaterialSuggestion& suggestion : suggestions) {
        dialog->body()->addWidget(suggestionRow(suggestion));
        dialog->body()->addWidget(new Hairline);
    }
    auto* sum = new QWidget;
    auto* row = rowIn(sum, 12, {rowPadding, 12, rowPadding, 4});
    row->addWidget(new ElidedLabel(u"Предварительная сумма"_s), 1);
    row->addWidget(new ElidedLabel(sumOf(suggestions), {.weight = Weight::bold}));
    dialog->body()->addWidget(sum);
    dialog->addCancelButton();
    const bool isAnyPresent = std::ranges::any_of(
        suggestions, [](const MaterialSuggestion& suggestion) { return suggestion.presentQuantity > 0; });
    Button* add = dialog->addButton(isAnyPresent
            ? ButtonOptions{.text = u"Применить"_s, .icon = u"check"_s, .kind = ButtonKind::filled}
            : ButtonOptions{.text = u"Добавить"_s, .icon = u"add"_s, .kind = ButtonKind::filled});
    QObject::connect(add, &Button::clicked, dialog, [dialog] { dialog->closeWith(true); });
    add->setFocus();
    co_return (co_await openDialog(opener, dialog)).value_or(false);
}
