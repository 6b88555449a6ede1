/*
 * Builds the whole dialog once, in its constructor, from a `PositionPriceIssues`: an error box
 * with the reason, the lists of what was and wasn't priced, and a hint on how to go on.
 * `isPartial` switches between two forms: for a partial price the title is empty and box and hint
 * are left out, so the lists say everything.
 */
#include "pricing/pricing_issues_dialog.h"

#include "ui/controls/note_box.h"
#include "ui/controls/titled_bullet_list.h"
#include "ui/display/elided_label.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

PricingIssuesDialog::PricingIssuesDialog(const PositionPriceIssues& issues)
    : DialogOf({.title = issues.isPartial ? QString() : u"Почему расчёт заблокирован"_s,
        .width = 668,
        .gap = 16,
        .mostHeight = 560})
{
    const auto addList = [this](const QString& title, const QStringList& texts) {
        // An empty list adds nothing, so no title stands without its bullets.
        if (!texts.isEmpty())
            body()->addWidget(new TitledBulletList(title, texts));
    };
    if (!issues.isPartial)
        body()->addWidget(new NoteBox({.text = issues.reason,
            .title = u"Позиция "_s + (issues.label.isEmpty() ? u"—"_s : issues.label),
            .tone = NoteTone::error}));
    addList(u"Что удалось посчитать"_s, issues.computedParts);
    addList(u"Не хватает закупочных цен"_s, issues.missingLines);
    addList(u"Сообщения расчёта"_s, issues.messages);
    if (!issues.isPartial && issues.mustEnterPrices)
        body()->addWidget(
            paragraphLabel(u"Чтобы разблокировать расчёт, укажите цены вручную во вкладке «Финансы» или загрузите "
                           u"прайс поставщика с этими артикулами."_s));
    connect(addButton({.text = u"Закрыть"_s}), &Button::clicked, this, &Dialog::cancel);
}
