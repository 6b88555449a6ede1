/*
 * Shows one catalog element with its names, facts, notes, drawing and controls, arranged by the
 * width of the card. refresh() turns the element and its links into an ElementDescription and
 * rebuilds the texts only if it differs from the one in shown_; the drawing and the controls are
 * updated every time. showWrites() reads shown_, so it has to run after showDescription() has
 * filled it. Presses are only passed on: the card changes its look when the next refresh() brings
 * new data.
 */
#include "catalogs/profiles/element_card.h"

#include "catalogs/profiles/element_drawing.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/note_box.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/display/labeled_value.h"
#include "ui/display/status_chip.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

// Shared by the card, the veil and the tint in paintEvent(), so that their corners coincide.
constexpr int cardRadius = 12;
constexpr int leastWideCard = 980;

// Lets as much of the card through as a disabled one shows.
class Veil : public QWidget {
public:
    // The veil covers the whole card, including the button that enables the element again, so
    // presses have to pass through it.
    explicit Veil(QWidget* card) : QWidget(card) { setAttribute(Qt::WA_TransparentForMouseEvents); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        constexpr qreal hidden = 0.42;
        QPainter painter(this);
        drawBox(painter, rect(), cardRadius, faded(colorsOf(this).surface, hidden));
    }
};

// What is disabled lies under the veil, and would hardly be legible if it were muted, too.
QColor UiColors::*textColor(const ElementDescription& described)
{
    return described.isDisabled || described.isInProduction ? &UiColors::text : &UiColors::secondaryText;
}

QWidget* buildNames(const ElementDescription& described)
{
    auto* names = new QWidget;
    QVBoxLayout* column = columnIn(names, 8);
    // An empty title gets no label, as that would leave a gap above the chips.
    if (!described.title.isEmpty())
        column->addWidget(new ElidedLabel(
            described.title, {.size = 16, .weight = Weight::bold, .color = textColor(described), .lines = 2}));
    auto* chips = new QWidget;
    auto* row = new FlowLayout(chips, {.gap = 6, .lineGap = 6});
    for (const ElementChip& chip : described.chips)
        row->addWidget(new StatusChip({.text = chip.text, .role = chip.isWarning ? &UiColors::attention : nullptr}));
    column->addWidget(chips);
    return names;
}

QWidget* buildFacts(const ElementDescription& described)
{
    auto* facts = new QWidget;
    auto* row = new FlowLayout(facts, {.gap = 24, .lineGap = 10});
    for (const ElementFact& fact : described.facts) {
        auto* value = new LabeledValue(fact.label, fact.value);
        value->setColor(textColor(described));
        row->addWidget(value);
    }
    return facts;
}

QWidget* buildInformation(const ElementDescription& described)
{
    auto* information = new QWidget;
    QVBoxLayout* column = columnIn(information, 12);
    if (!described.facts.isEmpty())
        column->addWidget(buildFacts(described));
    for (const ElementSection& section : described.sections) {
        QVBoxLayout* lines = addColumn(column, 2);
        if (!section.heading.isEmpty())
            lines->addWidget(new ElidedLabel(section.heading, {.size = 13, .weight = Weight::bold, .lines = 0}));
        if (!section.text.isEmpty())
            lines->addWidget(new ElidedLabel(section.text, {.size = 13, .lines = 0}));
    }
    return information;
}

// replaceWidget() hands back the layout item of the old widget, which the caller must delete; the
// widget itself is not deleted with it and goes separately. It also searches nested layouts, so
// the card's own layout finds names_ in the header row. `old` refers to the member, which points
// to the new widget before the old one is gone.
void replaceIn(QLayout* layout, QWidget*& old, QWidget* made)
{
    delete layout->replaceWidget(old, made);
    delete std::exchange(old, made);
    made->show(); // at once: the list measures the card before the layout would do it
}

} // namespace

// names_ and information_ begin as empty widgets that hold the places for replaceIn(). The role
// and the id are read only here, for the sizes and the element keys, so a card must stay with the
// element it was made for.
ElementCard::ElementCard(const ProfileCatalogElement& element)
    : Card({.padding = 16, .radius = cardRadius}),
      isReinforcement_(element.role == ProfileSystemElementRole::reinforcement), names_(new QWidget),
      information_(new QWidget),
      notes_(new ElidedLabel({}, {.size = 13, .color = &UiColors::secondaryText, .lines = 0})), status_(new StatusChip),
      activity_(setElementKey(new IconButton({.icon = u"visibility_off"_s, .hint = u"Отключить"_s}),
          u"profile-element-active-"_s + element.id)),
      disabled_(new NoteBox), drawingSide_(new QWidget),
      production_(
          setElementKey(new SwitchRow({.text = u"В производстве"_s}), u"profile-element-production-"_s + element.id)),
      drawing_(setElementKey(new ElementDrawing, u"profile-element-drawing-"_s + element.id)), veil_(new Veil(this))
{
    QVBoxLayout* column = columnIn(this, 12);
    buildHeader(column);
    buildBody(column);
    // Also puts disabled_ into a layout for the first time, which the two builders leave out. It
    // needs the parts_ and facts_ that they create.
    setStacked(false);
    connect(activity_, &IconButton::clicked, this, &ElementCard::activityToggled);
    connect(production_, &SwitchRow::clicked, this, &ElementCard::participationWanted);
    connect(drawing_, &ElementDrawing::openingWanted, this, &ElementCard::drawingWanted);
}

void ElementCard::buildHeader(QBoxLayout* column)
{
    QHBoxLayout* row = addRow(column, 12);
    row->addWidget(names_, 1);
    row->addWidget(status_, 0, Qt::AlignTop);
    row->addWidget(activity_, 0, Qt::AlignTop);
}

void ElementCard::buildBody(QBoxLayout* column)
{
    parts_ = addRow(column, 24);
    facts_ = addColumn(parts_, 12, 1);
    facts_->addWidget(information_);
    QHBoxLayout* notes = addRow(facts_, 0);
    // The notes of a reinforcement leave the spare width to the stretch behind them; those of
    // other elements take the whole row.
    notes->addWidget(notes_, isReinforcement_ ? 0 : 1);
    notes->addStretch(isReinforcement_ ? 1 : 0);
    facts_->addStretch(1);
    QVBoxLayout* side = columnIn(drawingSide_, 4);
    side->addWidget(production_, 0, Qt::AlignRight);
    side->addWidget(drawing_, 1);
    parts_->addWidget(drawingSide_, 0, Qt::AlignTop);
}

// Runs at every resize, often with the same answer, so each line sets a complete value for both
// arrangements and none builds on the last one.
void ElementCard::setStacked(bool isStacked)
{
    constexpr QSize anySize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    const QSize side = isReinforcement_ ? QSize(250, 132) : QSize(420, 238);
    // The facts come first in parts_, so bottom to top puts the drawing above them.
    parts_->setDirection(isStacked ? QBoxLayout::BottomToTop : QBoxLayout::LeftToRight);
    parts_->setSpacing(isStacked ? 12 : 24);
    // Inserting moves the box out of its former layout. On a stacked card it goes to index 1,
    // between the header and the parts; otherwise to the top of the facts, beside the drawing.
    static_cast<QBoxLayout*>(isStacked ? layout() : facts_)->insertWidget(isStacked ? 1 : 0, disabled_);
    // Equal minimum and maximum fix the size of the side, 420 by 238 or, for a reinforcement, 250
    // by 132. Stacked, both limits are lifted.
    drawingSide_->setMinimumSize(isStacked ? QSize(0, 0) : side);
    drawingSide_->setMaximumSize(isStacked ? anySize : side);
    drawing_->setExplained(isStacked);
    if (!isReinforcement_)
        return;
    constexpr int sectionWidth = 150;
    // Beside the facts, the drawing of a reinforcement takes 150 of the 250 and stands at the
    // right edge.
    drawing_->setMinimumWidth(isStacked ? 0 : sectionWidth);
    drawing_->setMaximumWidth(isStacked ? QWIDGETSIZE_MAX : sectionWidth);
    drawingSide_->layout()->setAlignment(drawing_, isStacked ? Qt::Alignment() : Qt::AlignRight);
    notes_->setMaximumWidth(isStacked ? 300 : 420);
}

void ElementCard::resizeEvent(QResizeEvent* event)
{
    // 979 is stacked, 980 is not. The veil lies in no layout, so its geometry has to follow the
    // card by hand.
    setStacked(width() < leastWideCard);
    veil_->setGeometry(rect());
    Card::resizeEvent(event);
}

void ElementCard::refresh(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links, Writes writes)
{
    const ElementDescription described = describeElement(element, links);
    // Before the first call shown_ is empty and differs from any description, so it is filled
    // before showWrites() relies on it.
    if (shown_ != described)
        showDescription(described);
    drawing_->show(element);
    showWrites(writes);
}

void ElementCard::showDescription(const ElementDescription& described)
{
    shown_ = described;
    replaceIn(layout(), names_, buildNames(described));
    replaceIn(facts_, information_, buildInformation(described));
    notes_->setText(described.notes);
    notes_->setVisible(!described.notes.isEmpty());
    // Unavailable takes precedence over disabled in the sign and all the words. An element that is
    // unavailable but not disabled gets the status alone, without the box and the veil.
    const QString sign = described.isUnavailable ? u"block"_s : u"visibility_off"_s;
    status_->set({.text = described.isUnavailable ? u"Временно недоступно"_s : u"Элемент отключён"_s, .icon = sign});
    status_->setVisible(described.isDisabled || described.isUnavailable);
    disabled_->set({.text = described.isUnavailable
            ? u"Элемент помечен как временно недоступный и пока не должен участвовать в конструкторе."_s
            : u"Включите элемент глазом справа, чтобы он снова участвовал в настройке системы."_s,
        .title = described.isUnavailable ? u"Элемент временно недоступен"_s : u"Элемент отключён"_s,
        .icon = sign});
    disabled_->setVisible(described.isDisabled);
    veil_->setVisible(described.isDisabled);
    // The widgets just built were added above the veil, so it has to be raised again after each
    // rebuild.
    veil_->raise();
    update();
}

void ElementCard::showWrites(Writes writes)
{
    activity_->setVisible(writes.mayManage);
    activity_->setBusy(writes.isActivityPending);
    // Each control is locked while the write of the other one runs. An unavailable element cannot
    // be switched here at all.
    activity_->setEnabled(!shown_->isUnavailable && !writes.isProductionPending);
    // The icon and the hint tell what a press will do, not how things stand: a disabled element
    // shows the open eye.
    activity_->setIcon(shown_->isUnavailable ? u"block"_s : shown_->isDisabled ? u"visibility"_s : u"visibility_off"_s);
    activity_->setHint(shown_->isUnavailable ? u"Временно недоступно"_s
            : shown_->isDisabled             ? u"Включить"_s
                                             : u"Отключить"_s);
    production_->setVisible(writes.mayManage && !shown_->isDisabled);
    production_->setChecked(shown_->isInProduction);
    production_->setBusy(writes.isProductionPending);
    production_->setEnabled(!writes.isActivityPending);
}

// Paints beneath the child widgets, unlike the veil, which lies over them. A paint may come before
// the first refresh(), hence the test of shown_.
void ElementCard::paintEvent(QPaintEvent* event)
{
    Card::paintEvent(event);
    if (!shown_ || !shown_->isDimmed())
        return;
    const QColor text = colorsOf(this).text;
    // The outline is three times as strong as the filling: 0.18 to 0.06 when disabled, otherwise
    // 0.075 to 0.025.
    const qreal share = shown_->isDisabled ? 0.06 : 0.025;
    QPainter painter(this);
    drawBox(painter, rect(), cardRadius, faded(text, share), faded(text, 3 * share));
}
