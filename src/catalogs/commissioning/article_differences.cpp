/*
 * Shows the articles of a slot as cards that tell what sets each apart, what it needs and how
 * available it is. `refresh` keeps the options that have something to tell and lets `KeyedRows`
 * show a card for each, by article code. A press does no more than emit `chosen`: the mark on the
 * card follows from the row's value at the next `refresh`.
 */
#include "catalogs/commissioning/article_differences.h"

#include "ui/controls/choice_card.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

namespace {

class ArticleCard : public ChoiceCard {
public:
    ArticleCard()
        : title_(new ElidedLabel({}, {.weight = Weight::bold})), details_(new ElidedLabel({}, {.lines = 0})),
          dependencies_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0})),
          availability_(new ElidedLabel({}, {.weight = Weight::medium, .color = &UiColors::error, .lines = 0}))
    {
        auto* column = columnIn(this, 2);
        for (ElidedLabel* line : {title_, details_, dependencies_, availability_})
            column->addWidget(line);
    }

    void refresh(const DecisionOption& article, bool isChosen, bool isChoice)
    {
        title_->setText(isChosen ? article.code + u" · выбран"_s : article.code);
        show(details_, u"• "_s, article.details);
        show(dependencies_, u"Обвязка: "_s, article.dependencies);
        // This text has no prefix, so an empty one leaves the label empty and hidden. With a
        // prefix the label would stay visible.
        show(availability_, {}, {article.availability});
        setAccessibleName(title_->text());
        setClickable(isChoice);
        setChosen(isChosen);
    }

private:
    // Puts each text on a line of its own behind the prefix, so A and B become "• A" above "• B".
    // An empty list hides the label.
    static void show(ElidedLabel* label, const QString& before, const QStringList& texts)
    {
        QStringList lines;
        for (const QString& text : texts)
            lines.append(before + text);
        label->setText(lines.join(u'\n'));
        label->setVisible(!label->text().isEmpty());
    }

    ElidedLabel *title_, *details_, *dependencies_, *availability_;
};

} // namespace

ArticleDifferences::ArticleDifferences(QWidget* parent) : QWidget(parent), cards_(new KeyedRows({.gap = 6}))
{
    auto* column = columnIn(this, 6, {0, 0, 0, 8}); // sets the next slot apart
    column->addWidget(new ElidedLabel(u"Чем отличаются варианты"_s, {.weight = Weight::bold}));
    column->addWidget(cards_);
    // Stays hidden until `refresh` finds something to show.
    hide();
}

void ArticleDifferences::refresh(const OnboardingRow& row)
{
    QList<DecisionOption> articles = row.options;
    // An article with nothing to tell gets no card, though the drop-down may still offer it.
    articles.removeIf([](const DecisionOption& article) {
        return article.details.isEmpty() && article.dependencies.isEmpty() && article.availability.isEmpty();
    });
    setVisible(!articles.isEmpty());
    const auto make = [this](const DecisionOption& article) {
        auto* card = new ArticleCard;
        // The code is copied, because the click comes long after this `article` reference was
        // passed in.
        connect(card, &Card::clicked, this, [this, code = article.code] { emit chosen(code); });
        return card;
    };
    cards_->show(
        rowsOf(articles, &DecisionOption::code, make, [&row](ArticleCard* card, const DecisionOption& article) {
            card->refresh(article, article.code == row.value, row.kind == RowKind::choice);
        }));
}
