#include "specification/statics/statics_details_dialog.h"

#include "core/json.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

// "Место: Калининград", as many in a line as have room.
QWidget* factRows(const StaticsDetailsRows& rows)
{
    auto* place = new QWidget;
    auto* flow = new FlowLayout(place, {.gap = 6, .lineGap = 6, .alignment = Qt::AlignLeft | Qt::AlignTop});
    for (const StaticsDetailsRow& row : rows) {
        auto* box = new Card({.padding = 0, .radius = 6});
        auto* line = rowIn(box, 6, {8, 5, 8, 5});
        line->addWidget(new ElidedLabel(row.label + u':', {.size = 12, .weight = Weight::bold}), 0, Qt::AlignTop);
        line->addWidget(new ElidedLabel(row.value, {.size = 12, .lines = 0}), 1);
        flow->addWidget(box);
    }
    return place;
}

} // namespace

StaticsDetailsDialog::StaticsDetailsDialog(const QJsonObject& analysis, const StaticsStatusView& status)
    : DialogOf({.title = u"Статика позиции"_s, .width = 680})
{
    auto* label = new ElidedLabel(status.label, {.size = 16, .weight = Weight::bold, .lines = 0});
    label->setColor(status.color);
    body()->addWidget(label);
    if (!status.detail.isEmpty() && status.detail != status.label) {
        ElidedLabel* detail = paragraphLabel(status.detail);
        detail->setColor(status.color);
        body()->addWidget(detail);
    }
    addRows(u"Методика"_s, staticsMethodologyRows(analysis));
    addRows(u"Исходные данные и давление"_s, staticsWindRows(analysis));
    const auto linesOf = [&](QStringView key) { return textsOf(listOf(analysis, key)); };
    addLines(u"Причины"_s, linesOf(u"reasons"));
    addMembers(objectsOf(listOf(analysis, u"members")));
    addLines(u"Текстовые рекомендации"_s, linesOf(u"recommendations"));
    addLines(u"Применённые допущения"_s, linesOf(u"assumptions"));
    addLines(u"Коды диагностики"_s, linesOf(u"reason_codes"));
    body()->addWidget(setElementKey(noteLabel(staticsDisclaimer()), u"statics-details-required-disclaimer"_s));
    connect(addButton({.text = u"Закрыть"_s, .kind = ButtonKind::text}), &Button::clicked, this,
        [this] { closeDialog(this); });
}

void StaticsDetailsDialog::addHeading(const QString& title)
{
    body()->addSpacing(4);
    body()->addWidget(new ElidedLabel(title, {.weight = Weight::bold, .lines = 0}));
}

void StaticsDetailsDialog::addRows(const QString& title, const StaticsDetailsRows& rows)
{
    if (rows.isEmpty())
        return;
    addHeading(title);
    body()->addWidget(factRows(rows));
}

void StaticsDetailsDialog::addLines(const QString& title, const QStringList& lines)
{
    if (lines.isEmpty())
        return;
    addHeading(title);
    body()->addWidget(paragraphLabel(u"• "_s + lines.join(u"\n• "_s)));
}

void StaticsDetailsDialog::addMembers(const QList<QJsonObject>& members)
{
    if (members.isEmpty())
        return;
    addHeading(u"Расчёт элементов"_s);
    for (const QJsonObject& member : members)
        body()->addWidget(new StaticsMemberCard(member));
}

StaticsMemberCard::StaticsMemberCard(const QJsonObject& member, QWidget* parent) : Card({}, parent)
{
    auto* column = columnIn(this, 8);
    column->addWidget(new ElidedLabel(
        trimmedOrNull(member, u"label").value_or(u"Профильный элемент"_s), {.weight = Weight::bold, .lines = 0}));
    if (const QString scheme = trimmedTextOf(member, u"load_scheme"); !scheme.isEmpty())
        column->addWidget(setElementKey(noteLabel(u"Схема нагрузки: "_s + scheme), u"statics-load-scheme"_s));
    column->addWidget(factRows(staticsMemberRows(member)));
    if (const QString source = trimmedTextOf(member, u"deflection_limit_source"); !source.isEmpty())
        column->addWidget(noteLabel(u"Источник допустимого прогиба: "_s + source));
}
