/*
 * Draws bar templates as small pictures and lets people choose one from a scrolling grid of cards
 * in a dialog. The dialog builds its buttons and cards first; after that, select() is the one way
 * to change the choice, passing a key to the cards, the summary text and the confirm button. A
 * click on a card only selects, and the dialog answers when the confirm button closes it with the
 * selected key. Each card keeps its own copy of its template and hands it to its picture again
 * with every change of choice.
 */
#include "glazing_bars/screen/template_picker.h"

#include "ui/controls/choice_card.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/display/hairline.h"
#include "ui/display/icon_view.h"
#include "ui/display/spoken_label.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>
#include <QScrollArea>

using namespace Qt::StringLiterals;

TemplateThumbnail::TemplateThumbnail(QSize size, QWidget* parent) : QWidget(parent)
{
    setFixedSize(size);
}

void TemplateThumbnail::set(const GlazingBarLayoutTemplate& layout, bool isHighlighted)
{
    // Keeps a copy, so the caller's template need not outlive the picture.
    layout_ = layout;
    isHighlighted_ = isHighlighted;
    setSpokenLabel(this, layout.label + u". "_s + describeLayoutTemplateCounts(layout), QAccessible::Graphic);
    update();
}

void TemplateThumbnail::paintEvent(QPaintEvent* /*event*/)
{
    // Colours are looked up at each paint, so nothing has to be stored or renewed when the theme
    // changes.
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    GlazingBarTemplatePictogram{.layout = layout_,
        .glassColor = faded(colors.isDark ? 0x90CAF9 : 0xBBDEFB, 0.38),
        .frameColor = colors.secondaryText,
        .barColor = colors.main,
        .isSelected = isHighlighted_}
        .paint(painter, size());
}

class TemplateOption : public ChoiceCard {
public:
    explicit TemplateOption(const GlazingBarLayoutTemplate& layout)
        : layout_(layout), picture_(new TemplateThumbnail({112, 86}))
    {
        const QString counts = describeLayoutTemplateCounts(layout);
        // Ties each count to its noun with no-break spaces and leaves one plain space after each
        // dot. A text like "a b · c d" can thus wrap only between the dot and "c". It works on a
        // copy, because the accessible name needs the plain text.
        const QString pairs = QString(counts).replace(u' ', QChar::Nbsp).replace(u"\u00a0·\u00a0"_s, u"\u00a0· "_s);
        setElementKey(this, u"spross-template-option-"_s + layout.key);
        setElementKey(picture_, u"spross-template-preview-"_s + layout.key);
        setAccessibleName(layout.label + u". "_s + counts);
        // The card's margins move into the layout, and the widget's own are cleared after that.
        // They have to be read before they are cleared, and if both stayed they would add up.
        auto* column = withGap(new QVBoxLayout(this), 2, contentsMargins());
        setContentsMargins({});
        // Equal stretches above and below keep the picture in the middle of the room that the
        // texts leave.
        column->addStretch(1);
        column->addWidget(picture_, 0, Qt::AlignHCenter);
        column->addStretch(1);
        column->addWidget(
            new ElidedLabel(layout.label, {.weight = Weight::bold, .lines = 2, .alignment = Qt::AlignHCenter}));
        column->addWidget(new ElidedLabel(
            pairs, {.size = 12, .color = &UiColors::secondaryText, .lines = 2, .alignment = Qt::AlignHCenter}));
        // Gives the picture its template for the first time; until here it has none to draw.
        choose({});
    }

    const GlazingBarLayoutTemplate& layout() const { return layout_; }
    // The picker calls this on each card with the same key, so the card chosen before clears
    // itself.
    void choose(const QString& key)
    {
        setChosen(key == layout_.key);
        picture_->set(layout_, key == layout_.key);
    }

    // A little wider than high, unless the texts need more.
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override
    {
        constexpr qreal proportion = 1.04;
        // A width of 208 gives 200, unless the layout needs more for its picture and texts. The
        // call is qualified because layout() of this class returns the template.
        return std::max(qRound(width / proportion), QWidget::layout()->minimumSize().height());
    }

private:
    GlazingBarLayoutTemplate layout_;
    TemplateThumbnail* picture_;
};

static int columnsOfPicker(int width)
{
    // The 24 px margins on both sides of the grid are added back, so the limits apply to the room
    // around the cards: cards 632 wide get four columns, 452 three, and anything narrower two.
    constexpr int sides = 48;
    return width + sides >= 680 ? 4 : width + sides >= 500 ? 3 : 2;
}

GlazingBarTemplatePicker::GlazingBarTemplatePicker(const QString& currentKey)
    : DialogOf({.width = 760, .isTall = true, .mostHeight = 620, .hasCross = false}),
      selection_(new ElidedLabel({}, {.lines = 2}))
{
    setElementKey(this, u"spross-template-picker-dialog"_s);
    setTitle(u"Выберите шаблон раскладки"_s);
    selection_->setMinimumWidth(160);
    selection_->setContentsMargins(12, 0, 0, 0); // below the cards
    addBesideButtons(selection_);
    setElementKey(addCancelButton(), u"spross-template-picker-cancel"_s);
    confirm_ = setElementKey(addButton({.text = u"Выбрать"_s, .icon = u"check"_s, .kind = ButtonKind::filled}),
        u"spross-template-picker-confirm"_s);
    // The button is enabled only while the selected key belongs to a template, so no other key is
    // answered.
    connect(confirm_, &Button::clicked, this, [this] { closeWith(selectedKey_); });

    auto* content = new QWidget;
    auto* column = columnIn(content, 12, {0, 16, 0, 0});
    column->addWidget(head());
    column->addWidget(grid(), 1);
    column->addWidget(new Hairline);
    setContent(content);
    // Has to come last, because it uses the cards made by grid() as well as the confirm button. A
    // key without a template opens the dialog with nothing chosen.
    select(layoutTemplate(currentKey) ? currentKey : QString());
}

QWidget* GlazingBarTemplatePicker::head()
{
    auto* head = new QWidget;
    auto* column = columnIn(head, 4, {24, 0, 24, 0});
    auto* row = addRow(column, 12);
    row->addWidget(new IconView(u"grid_on"_s, 24, &UiColors::main));
    row->addWidget(new ElidedLabel(u"Выберите шаблон раскладки"_s, {.size = 20, .weight = Weight::bold}), 1);
    auto* close =
        setElementKey(new IconButton({.icon = u"close"_s, .hint = u"Закрыть"_s}), u"spross-template-picker-close"_s);
    close->setFocusPolicy(Qt::NoFocus); // Escape does the same
    connect(close, &IconButton::clicked, this, &Dialog::cancel);
    row->addWidget(close);
    column->addWidget(new ElidedLabel(
        u"Шаблон задаёт количество линий. Точное положение можно изменить отдельно для каждой позиции."_s,
        {.color = &UiColors::secondaryText, .lines = 0}));
    return head;
}

QWidget* GlazingBarTemplatePicker::grid()
{
    auto* content = new QWidget;
    auto* cards = setElementKey(new QWidget, u"spross-template-picker-grid"_s);
    // Aligned to the top, so that spare height stays below the cards and does not stretch them.
    columnIn(content, 0, {24, 2, 24, 8})->addWidget(cards, 0, Qt::AlignTop);
    auto* columns = new EvenColumns(cards, {.columns = columnsOfPicker, .gap = 12});
    for (const GlazingBarLayoutTemplate& layout : glazingBarLayoutTemplates()) {
        auto* option = new TemplateOption(layout);
        // The handler holds a copy of the key, since it runs long after the loop.
        connect(option, &ChoiceCard::clicked, this, [this, key = layout.key] { select(key); });
        columns->addWidget(option);
        options_ << option;
    }
    auto* area = new QScrollArea;
    area->setFrameShape(QFrame::NoFrame);
    area->setFocusPolicy(Qt::NoFocus);
    // The content takes the width of the viewport, so the number of columns follows the dialog and
    // no sideways scrolling is needed.
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setWidget(content);
    // Only after setWidget(), which turns the filling on; set earlier, this would be undone.
    content->setAutoFillBackground(false);
    area->viewport()->setAutoFillBackground(false);
    return area;
}

// A key without a template clears the choice: the text asks for one, and the confirm button is
// disabled.
void GlazingBarTemplatePicker::select(const QString& key)
{
    selectedKey_ = key;
    for (TemplateOption* option : std::as_const(options_))
        option->choose(key);
    const GlazingBarLayoutTemplate* layout = layoutTemplate(key);
    selection_->setText(
        layout ? layout->label + u" · "_s + describeLayoutTemplateCounts(*layout) : u"Выберите один вариант"_s);
    confirm_->setEnabled(layout != nullptr);
}

// The key is taken by value, so the coroutine has its own copy whenever its body runs. The screen
// is only referenced and has to stay alive until then.
Task<std::optional<QString>> showGlazingBarTemplatePicker(QWidget& screen, QString currentKey)
{
    co_return co_await openDialog(screen, new GlazingBarTemplatePicker(currentKey));
}
