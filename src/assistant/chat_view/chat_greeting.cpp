#include "assistant/chat_view/chat_greeting.h"

#include "assistant/draft_view/entrance_motion.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"

using namespace Qt::StringLiterals;

namespace {

struct Suggestion {
    QString id;
    QString label;
    QString icon;
    QString text; // empty: opens a draft
};

const QList<Suggestion>& suggestions()
{
    static const QList<Suggestion> all{
        {u"priority_orders"_s, u"Приоритетные заказы"_s, u"call_made"_s, u"Покажи мои приоритетные заказы."_s},
        {u"find_order"_s, u"Найти заказ"_s, u"call_made"_s, u"Найди заказ по номеру."_s},
        {u"attention_reason"_s, u"Что требует внимания?"_s, u"call_made"_s, u"Что сейчас требует моего внимания?"_s},
        {u"create_product"_s, u"Описать новое изделие"_s, u"window"_s, {}},
    };
    return all;
}

} // namespace

ChatGreeting::ChatGreeting(QWidget* parent) : QWidget(parent)
{
    setElementKey(this, u"ai-chat-welcome"_s);
    auto* page = new ScrollPage({.mostWidth = 620, .padding = {18, 20, 18, 20}, .gap = 14});
    columnIn(this)->addWidget(page);
    QVBoxLayout* column = page->content();
    column->addWidget(new ElidedLabel(u"Чем помочь?"_s, {.size = 22, .weight = Weight::bold}));
    column->addWidget(paragraphLabel(u"Supervisor отвечает по доступным вам данным Rivton Core. Если подтверждённого "
                                     u"факта нет, он должен сказать об этом прямо."_s));
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips, {.gap = 8, .lineGap = 8});
    for (const Suggestion& suggestion : suggestions()) {
        const bool isDraft = suggestion.text.isEmpty();
        auto* chip = new Button({.text = suggestion.label,
            .icon = suggestion.icon,
            .kind = isDraft ? ButtonKind::tonal : ButtonKind::outlined});
        flow->addWidget(setElementKey(chip, u"ai-chat-suggested-"_s + suggestion.id));
        connect(chip, &Button::clicked, this, [this, isDraft, text = suggestion.text] {
            if (isDraft)
                emit newProductWanted();
            else
                emit said(text);
        });
    }
    column->addWidget(chips);
    auto* note = addRow(column, 8);
    note->addWidget(new IconView(u"info_outline"_s, 16), 0, Qt::AlignTop);
    note->addWidget(noteLabel(u"Чат не запускает расчёты и не меняет заказы при открытии страницы."_s), 1);
    column->addStretch();
}

void ChatGreeting::showEvent(QShowEvent* event)
{
    QWidget::showEvent(event);
    if (!std::exchange(hasAppeared_, true))
        slideIn(this, Qt::BottomEdge);
}
