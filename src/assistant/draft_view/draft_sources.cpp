/*
 * Turns the source references of an intent into readable blocks, each with a parameter name, a
 * verification line and a quoted excerpt. DraftSourceList builds the blocks and caps their number,
 * while DraftSourcesCard counts the doubtful references for its heading and puts such a list into
 * an expandable box. Both read the references once, in their constructors, so changed sources need
 * a new widget.
 */
#include "assistant/draft_view/draft_sources.h"

#include "ui/controls/expandable_box.h"
#include "ui/display/elided_label.h"
#include "ui/display/spoken_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

#include <QHash>
#include <QRegularExpression>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Further sources are only counted: 15 of them give 12 blocks and a line that says 3 are hidden.
constexpr int mostSources = 12;
constexpr int longestExcerpt = 140;

bool isCarriedOver(const AiIntentSourceRef& source) // from an earlier message, and may no longer hold
{
    return source.verification == u"client_transient";
}

QWidget* sourceBlock(const AiIntentSourceRef& source)
{
    const bool isDoubtful = isCarriedOver(source);
    const QString label = parameterLabel(source.field);
    // Every verification value other than the carried-over one gets the wording and colour of a
    // confirmed fact.
    const QString verification =
        isDoubtful ? u"Перенесено из прошлого уточнения — перепроверьте"_s : u"Подтверждено в текущем сообщении"_s;
    auto* block = new QWidget;
    // The spoken text carries the whole excerpt, while the visible note below gets the shortened
    // one.
    setSpokenLabel(block, u"%1. %2. %3"_s.arg(label, verification, source.excerpt), QAccessible::StaticText);
    auto* column = columnIn(block, 2, {0, 8, 0, 0});
    column->addWidget(new ElidedLabel(label, {.weight = Weight::bold, .lines = 0}));
    column->addWidget(new ElidedLabel(
        verification, {.size = 12, .color = isDoubtful ? &UiColors::attention : &UiColors::main, .lines = 0}));
    column->addWidget(noteLabel(u"Из сообщения: «%1»"_s.arg(sourceExcerpt(source.excerpt))));
    return block;
}

} // namespace

QString parameterLabel(const QString& field)
{
    // Built at the first call and kept for all later ones, as is the expression below.
    static const QHash<QString, QString> labels = {
        {u"product_type"_s, u"Тип изделия"_s},
        {u"width_mm"_s, u"Ширина"_s},
        {u"height_mm"_s, u"Высота"_s},
        {u"sections"_s, u"Количество секций"_s},
        {u"split_direction"_s, u"Направление деления"_s},
        {u"split_ratios"_s, u"Пропорции секций"_s},
        {u"equal_sections"_s, u"Равное деление"_s},
        {u"profile_query"_s, u"Профильная система"_s},
        {u"glass_query"_s, u"Стеклопакет"_s},
        {u"glass_thickness_mm"_s, u"Толщина стеклопакета"_s},
        {u"glass_energy_saving"_s, u"Энергосбережение"_s},
        {u"hardware_query"_s, u"Фурнитура"_s},
        {u"finish_query"_s, u"Цвет и отделка"_s},
    };
    // Anchored at both ends, so just these two fields of a section match. Anything else goes on to
    // the table and, if it is not there either, ends as the general wording.
    static const QRegularExpression ofSection(uR"(^sections\[(\d+)\]\.(opening_type|handle_side)$)"_s);
    // The index in a field counts from zero and the shown number from one:
    // sections[2].opening_type is worded as section 3.
    if (const auto found = ofSection.match(field); found.hasMatch())
        return (found.captured(2) == u"opening_type" ? u"Открывание секции %1"_s : u"Сторона ручки секции %1"_s)
            .arg(found.captured(1).toLongLong() + 1);
    return labels.value(field, u"Параметр изделия"_s);
}

QString sourceExcerpt(const QString& text)
{
    // Line breaks and runs of spaces collapse before the length is measured. A line of 140
    // characters stays whole; one of 141 keeps its first 137 and gains the ellipsis.
    const QString line = text.simplified();
    return line.size() > longestExcerpt ? line.first(longestExcerpt - 3) + u'…' : line;
}

DraftSourceList::DraftSourceList(const QList<AiIntentSourceRef>& sources, QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 0);
    if (sources.isEmpty())
        column->addWidget(paragraphLabel(u"Подтверждённые источники пока отсутствуют."_s));
    // first() must not be asked for more than the list holds, hence the smaller of cap and size.
    for (const AiIntentSourceRef& source : sources.first(std::min<qsizetype>(mostSources, sources.size())))
        column->addWidget(sourceBlock(source));
    // Zero or negative when everything fits under the cap, and then no closing line is added.
    if (const qsizetype hidden = sources.size() - mostSources; hidden > 0) {
        column->addSpacing(8);
        column->addWidget(noteLabel(u"Ещё %1 параметров скрыто."_s.arg(hidden)));
    }
}

DraftSourcesCard::DraftSourcesCard(const QList<AiIntentSourceRef>& sources, QWidget* parent) : QWidget(parent)
{
    // Counts over the full list, also the sources past the cap, so the heading can speak of more
    // doubtful ones than the blocks below show.
    const auto doubtful = std::ranges::count_if(sources, isCarriedOver);
    setElementKey(this, u"ai-product-evidence"_s);
    setSpokenLabel(this,
        doubtful ? u"Источник параметров: %1 нужно перепроверить"_s.arg(doubtful)
                 : u"Источник параметров: текущие сообщения"_s,
        QAccessible::Grouping);
    auto* box = new ExpandableBox(u"Источник и проверка параметров"_s,
        doubtful ? u"%1 перенесено из прошлого уточнения — проверьте"_s.arg(doubtful)
                 : u"Все показанные факты подтверждены текущим сообщением"_s);
    box->setIcon(u"fact_check"_s);
    box->body()->addWidget(new DraftSourceList(sources));
    columnIn(this, 0)->addWidget(box);
}
