/*
 * Puts the known and unknown parts of a draft into words and lays them out as rows of caption and
 * value. The size, scheme and openings texts read the intent alone and ask for clarification where
 * it has gaps, while profile, glass and hardware come from the catalog matches kept in the draft.
 * Both summary widgets are filled once, in their constructors.
 */
#include "assistant/draft_view/draft_summary.h"

#include "construction/opening_words.h"
#include "construction/position_record.h"
#include "ui/controls/copyable_label.h"
#include "ui/layouts.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int labelWidth = 96;

const QString toBeClarified = u"Нужно уточнить"_s;

QString openingWords(const std::optional<QString>& type)
{
    // A missing type and one that is not recognised end in the same wording.
    const auto known = type ? knownOpeningType(*type) : std::nullopt;
    return known ? wordsOf(*known).sash.toString() : u"нужно уточнить"_s;
}

QString labelOr(const std::optional<AiCatalogMatch>& match, const QString& otherwise)
{
    return match ? match->label : otherwise;
}

QString hardwareText(const AiProductDraft& draft)
{
    // A section without an opening type also differs from "fixed" and so counts as one that may
    // open. Hardware is reported as not required just when every section is fixed or there are no
    // sections.
    const auto opens = [](const AiIntentSection& section) { return section.openingType != u"fixed"; };
    const bool isNeeded = std::ranges::any_of(draft.intent.sections, opens);
    // A matched system is named even when no section needs it; the need only decides the words for
    // a missing match.
    return labelOr(draft.hardwareSystem, isNeeded ? u"Не выбрана"_s : u"Не требуется"_s);
}

} // namespace

QString draftSizeText(const AiProductIntent& intent)
{
    // One dimension is not shown alone: a width of 1300 without a height still reads as to be
    // clarified.
    return intent.widthMm && intent.heightMm ? u"%1 × %2 мм"_s.arg(*intent.widthMm).arg(*intent.heightMm)
                                             : toBeClarified;
}

QString draftSchemeText(const AiProductIntent& intent)
{
    const qsizetype sections = intent.sections.size();
    // One section with a split direction goes on to the long form and reads "Секции рядом · 1
    // секц." if the direction is vertical. No sections and no direction leave nothing to describe.
    if (sections < 2 && !intent.splitDirection)
        return sections == 1 ? u"Одна секция"_s : toBeClarified;
    // An unset direction and an unfamiliar one share the last wording.
    const QString direction = intent.splitDirection == u"vertical" ? u"Секции рядом"_s
        : intent.splitDirection == u"horizontal"                   ? u"Секции одна над другой"_s
                                                 : u"Направление нужно уточнить"_s;
    return u"%1 · %2 секц."_s.arg(direction).arg(sections)
        + (intent.equalSections == true ? u" · равное деление"_s : QString());
}

QString draftOpeningsText(const AiProductIntent& intent)
{
    QStringList lines;
    for (const AiIntentSection& section : intent.sections) {
        // One line is added per section, so the number of lines so far plus one is the section's
        // number, counted from one.
        QString line = u"Секция %1: %2"_s.arg(lines.size() + 1).arg(openingWords(section.openingType));
        // Any side other than left is worded as right; without a side the handle is not mentioned.
        if (section.handleSide)
            line += section.handleSide == u"left" ? u", ручка слева"_s : u", ручка справа"_s;
        lines << line;
    }
    return lines.isEmpty() ? toBeClarified : lines.join(u'\n');
}

SummaryRow::SummaryRow(const QString& label, const QString& value, QWidget* parent) : QWidget(parent)
{
    auto* row = rowIn(this, 0, {0, 0, 0, 7});
    auto* caption = new ElidedLabel(label, {.color = &UiColors::secondaryText});
    // The same width in each row lines up the values of a whole summary.
    caption->setFixedWidth(labelWidth);
    // Keeps the caption at the first line when the value has several, as the openings do.
    row->addWidget(caption, 0, Qt::AlignTop);
    auto* text = new CopyableLabel({.weight = Weight::bold, .lines = 0});
    text->setText(value);
    row->addWidget(text, 1);
}

DraftShortSummary::DraftShortSummary(const AiProductDraft& draft, QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 0);
    column->addWidget(new SummaryRow(u"Размер"_s, draftSizeText(draft.intent)));
    column->addWidget(new SummaryRow(u"Профиль"_s, labelOr(draft.profileSystem, u"Не выбран"_s)));
    column->addWidget(new SummaryRow(u"Стеклопакет"_s, labelOr(draft.glassType, u"Не выбран"_s)));
    // Openings are not considered here, unlike in the full summary: for fixed sections without a
    // match this row says "Не выбрана" and the full one "Не требуется".
    column->addWidget(new SummaryRow(u"Фурнитура"_s, labelOr(draft.hardwareSystem, u"Не выбрана"_s)));
}

DraftSummary::DraftSummary(const AiProductDraft& draft, QWidget* parent) : QWidget(parent)
{
    auto* column = columnIn(this, 0);
    column->addWidget(new SummaryRow(u"Размер"_s, draftSizeText(draft.intent)));
    column->addWidget(new SummaryRow(u"Схема"_s, draftSchemeText(draft.intent)));
    column->addWidget(new SummaryRow(u"Открывания"_s, draftOpeningsText(draft.intent)));
    column->addWidget(new SummaryRow(u"Профиль"_s, labelOr(draft.profileSystem, u"Не выбран"_s)));
    column->addWidget(new SummaryRow(u"Стеклопакет"_s, labelOr(draft.glassType, u"Не выбран"_s)));
    column->addWidget(new SummaryRow(u"Фурнитура"_s, hardwareText(draft)));
    // Shown as it stands in the draft, with no substitute for an empty label.
    column->addWidget(new SummaryRow(u"Цвет"_s, draft.finishLabel));
}
