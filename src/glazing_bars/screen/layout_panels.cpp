#include "glazing_bars/screen/layout_panels.h"

#include "core/text.h"
#include "glazing_bars/layout_colors.h"
#include "glazing_bars/place_in_turns.h"
#include "glazing_bars/screen/template_picker.h"
#include "ui/controls/card.h"
#include "ui/controls/note_box.h"
#include "ui/controls/segmented_choice.h"
#include "ui/display/busy_ring.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/display/thin_progress.h"
#include "ui/element_key.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

#include <QEvent>
#include <QPainter>
#include <QScrollArea>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

constexpr int panelEdge = 12;

QVBoxLayout* sectionIn(Card* card, const QString& icon, const QString& title, QColor UiColors::*color)
{
    auto* column = withGap(new QVBoxLayout(card), 10, card->contentsMargins());
    card->setContentsMargins({});
    auto* row = addRow(column, 8);
    row->addWidget(new IconView(icon, 20, color));
    row->addWidget(new ElidedLabel(title, {.weight = Weight::bold}), 1);
    return column;
}

// A warning that opens the target it speaks of.
class MismatchRow : public Card {
public:
    MismatchRow() : Card({.isClickable = true, .padding = 8}), text_(new ElidedLabel({}, {.size = 13, .lines = 0}))
    {
        auto* row = withGap(new QHBoxLayout(this), 8, contentsMargins());
        setContentsMargins({});
        row->addWidget(new IconView(u"tune"_s, 18), 0, Qt::AlignTop);
        row->addWidget(text_, 1);
    }

    void refresh(const QString& text, bool isEnabled)
    {
        text_->setText(text);
        setAccessibleName(text);
        setEnabled(isEnabled);
    }

private:
    ElidedLabel* text_;
};

} // namespace

PreviewStatusCard::PreviewStatusCard(QWidget* parent)
    : QWidget(parent), card_(setElementKey(new Card({.isRaised = true, .radius = 12}), u"spross-local-draft-status"_s)),
      ring_(new BusyRing(16)), warning_(new IconView(u"warning_amber"_s, 16, &UiColors::attention)),
      text_(new ElidedLabel({}, {.size = 13, .weight = Weight::medium, .lines = 2})),
      retry_(setElementKey(new Button({.text = u"Повторить"_s, .kind = ButtonKind::text, .height = 32}),
          u"spross-preview-validation-retry"_s)),
      progress_(setElementKey(new ThinProgress(2), u"spross-preview-progress"_s))
{
    columnIn(this, 0)->addWidget(card_);
    auto* column = withGap(new QVBoxLayout(card_), 8, card_->contentsMargins());
    card_->setContentsMargins({});
    auto* row = addRow(column, 8);
    row->addWidget(ring_);
    row->addWidget(warning_);
    row->addWidget(text_, 1);
    row->addWidget(retry_);
    column->addWidget(progress_);
    connect(retry_, &Button::clicked, this, &PreviewStatusCard::retried);
}

void PreviewStatusCard::refresh(const GlazingBarLayoutState& state)
{
    const bool isPending = state.isPreviewPending();
    ring_->setVisible(isPending);
    progress_->setVisible(isPending);
    warning_->setVisible(!isPending);
    retry_->setVisible(!isPending);
    retry_->setEnabled(!state.isBusy());
    const bool isDraft = state.shown() && state.shown()->isDraft;
    text_->setText(!isPending ? u"Черновик не проверен"_s
            : isDraft         ? u"Черновик показан · проверяем…"_s
                              : u"Проверяем раскладку…"_s);
    setVisible(state.isDraftTold());
}

LayoutControlsPanel::LayoutControlsPanel(const GlazingBarLayoutState& state, QWidget* parent)
    : QWidget(parent), state_(state)
{
    constexpr int belowLast = 88; // the status card must not hide the last section
    setElementKey(this, u"spross-controls-panel"_s);
    setFixedWidth(width);
    auto* area = setElementKey(new QScrollArea, u"spross-controls-scroll"_s);
    area->setFrameShape(QFrame::NoFrame);
    area->setFocusPolicy(Qt::NoFocus);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    auto* content = new QWidget;
    column_ = columnIn(content, 12, {panelEdge + 4, 16, panelEdge + 4, belowLast});
    column_->addWidget(new ElidedLabel(u"Шпросы"_s, {.size = 20, .weight = Weight::bold}));
    constexpr Qt::Alignment belowTitle = Qt::AlignLeft | Qt::AlignTop; // the other one may be taller
    guidance_ = new ElidedLabel(
        u"Отметьте чекбоксами позиции для массового шаблона. Клик по изделию открывает точную настройку."_s,
        {.size = 12, .color = &UiColors::secondaryText, .lines = 0, .alignment = belowTitle});
    obstacle_ = setElementKey(
        new ElidedLabel({}, {.size = 13, .lines = 0, .alignment = belowTitle}), u"spross-apply-obstacle"_s);
    obstacle_->hide();
    auto* top = new QWidget;
    placeInTurns(top, {guidance_, obstacle_});
    column_->addWidget(top);
    addProfileSections();
    addTemplateSection();
    addApplyingSection();
    addWarnings();
    column_->addStretch(1);
    area->setWidget(content);
    content->setAutoFillBackground(false);
    area->viewport()->setAutoFillBackground(false);
    columnIn(this, 0)->addWidget(area);

    status_ = new PreviewStatusCard(this);
    status_->hide();
    connect(status_, &PreviewStatusCard::retried, this, &LayoutControlsPanel::retried);
}

void LayoutControlsPanel::addProfileSections()
{
    const auto choice = [&](const QString& key, const QString& text) {
        return Choice{.key = key, .text = text, .isEnabled = !barProfilesOfKind(state_.catalog(), key).isEmpty()};
    };
    auto* kind = new Card;
    kinds_ = setElementKey(
        new SegmentedChoice({choice(u"between_glass"_s, u"Межстекольный"_s), choice(u"overlay"_s, u"Накладной"_s)}),
        u"spross-kind-selector"_s);
    sectionIn(kind, u"view_column"_s, u"Тип шпроса"_s, &UiColors::secondaryText)->addWidget(kinds_);
    column_->addWidget(kind);
    connect(kinds_, &SegmentedChoice::chosen, this, &LayoutControlsPanel::selectBarKind);

    auto* profile = new Card;
    auto* column = sectionIn(profile, u"palette"_s, u"Профиль и цвет"_s, &UiColors::secondaryText);
    bars_ = setElementKey( // chosen again it goes into windows that have it as it was before
        new DropdownField({.label = u"Ширина / артикул"_s, .tellsAgain = true}), u"spross-bar-selector"_s);
    color_ = setElementKey(new NoteBox({.text = {}, .icon = u"format_color_fill"_s}), u"spross-color-summary"_s);
    column->addWidget(bars_);
    column->addWidget(color_);
    column_->addWidget(profile);
    connect(bars_, &DropdownField::chosen, this, &LayoutControlsPanel::selectLayoutBar);
}

void LayoutControlsPanel::selectBarKind(const QString& kind)
{
    const QList<BarProfile> bars = barProfilesOfKind(state_.catalog(), kind);
    selectLayoutBar(bars.isEmpty() ? QString() : bars.first().id);
}

void LayoutControlsPanel::selectLayoutBar(const QString& barId)
{
    if (!barId.isEmpty())
        emit barWanted(barId);
    refreshProfile(); // it may have been refused
}

void LayoutControlsPanel::addTemplateSection()
{
    auto* card = new Card;
    auto* column = sectionIn(card, u"grid_on"_s, u"Типовая раскладка"_s, &UiColors::secondaryText);
    template_ = new QWidget;
    thumbnail_ = setElementKey(new TemplateThumbnail({94, 72}), u"spross-selected-template-preview"_s);
    templateLabel_ =
        setElementKey(new ElidedLabel({}, {.weight = Weight::bold, .lines = 2}), u"spross-selected-template"_s);
    templateCounts_ = noteLabel({});
    auto* row = rowIn(template_, 12);
    row->addWidget(thumbnail_);
    auto* texts = addColumn(row, 2, 1);
    texts->addStretch(1);
    texts->addWidget(templateLabel_);
    texts->addWidget(templateCounts_);
    texts->addStretch(1);
    column->addWidget(template_);
    chooseTemplate_ = setElementKey(
        new Button({.text = u"Выбрать шаблон"_s, .icon = u"dashboard"_s, .kind = ButtonKind::filled, .isWide = true}),
        u"spross-choose-template"_s);
    column->addWidget(chooseTemplate_);
    column_->addWidget(card);
    connect(chooseTemplate_, &Button::clicked, this, &LayoutControlsPanel::templateWanted);
}

void LayoutControlsPanel::addApplyingSection()
{
    auto* card = new Card;
    auto* column = sectionIn(card, u"checklist"_s, u"Применение"_s, &UiColors::secondaryText);
    selection_ = setElementKey(new ElidedLabel({}, {.weight = Weight::bold}), u"spross-selection-summary"_s);
    applied_ = new ElidedLabel({}, {.lines = 0});
    replaced_ = new ElidedLabel({}, {.size = 13, .lines = 0});
    delete_ = new Button({.text = u"Удалить шпросы"_s, .icon = u"delete"_s, .kind = ButtonKind::outlined});
    for (QWidget* part : std::initializer_list<QWidget*>{selection_, applied_, replaced_})
        column->addWidget(part);
    column->addWidget(delete_, 0, Qt::AlignLeft);
    column_->addWidget(card);
    connect(delete_, &Button::clicked, this, &LayoutControlsPanel::deleteWanted);
}

void LayoutControlsPanel::addWarnings()
{
    geometry_ = new Card;
    auto* geometry = sectionIn(geometry_, u"straighten"_s, u"Нет точной геометрии"_s, &UiColors::attention);
    geometry->addWidget(new ElidedLabel(
        u"Для этой позиции не подтверждены производственные границы стеклопакетов. Сквозная сетка не может "
        "гарантировать общую высоту шпросов."_s,
        {.size = 13, .lines = 0}));
    localGrid_ = setElementKey(
        new Button({.text = u"Использовать локальную сетку"_s, .icon = u"grid_on"_s, .kind = ButtonKind::outlined}),
        u"spross-use-local-grid"_s);
    geometry->addWidget(localGrid_, 0, Qt::AlignLeft);
    column_->addWidget(geometry_);
    connect(localGrid_, &Button::clicked, this, &LayoutControlsPanel::localGridWanted);

    column_->addWidget(new NoteBox({.text = u"ПКМ по позиции — настройка зелёной и жёлтой линий выравнивания."_s}));
    noBars_ = new NoteBox({.text = u"В справочнике нет активных шпросов."_s, .tone = NoteTone::attention});
    column_->addWidget(noBars_);

    levels_ = new Card;
    auto* levels = sectionIn(levels_, u"warning_amber"_s, u"Проверьте горизонтали"_s, &UiColors::attention);
    levels->addWidget(new ElidedLabel(
        u"Автоматически не выравниваем: решение остаётся за пользователем."_s, {.size = 13, .lines = 0}));
    mismatches_ = new KeyedRows({.gap = 4});
    levels->addWidget(mismatches_);
    column_->addWidget(levels_);
}

void LayoutControlsPanel::refresh()
{
    refreshProfile();
    const GlazingBarLayoutTemplate* layout = layoutTemplate(state_.plan().templateKey);
    template_->setVisible(layout);
    if (layout) {
        thumbnail_->set(*layout);
        templateLabel_->setText(layout->label);
        templateCounts_->setText(describeLayoutTemplateCounts(*layout));
    }
    chooseTemplate_->setEnabled(!state_.isBusy());
    refreshApplying();

    localGrid_->setEnabled(!state_.isBusy() && !state_.isPreviewPending());
    noBars_->setVisible(std::ranges::none_of(state_.catalog(), &BarProfile::isOffered));
    if (!state_.isAnswerNear())
        refreshWarnings();
    status_->refresh(state_);
    placeStatus();
}

void LayoutControlsPanel::refreshWarnings()
{
    geometry_->setVisible(hasUnconfirmedPaneGeometry(state_));
    levels_->setVisible(!state_.mismatches().isEmpty());
    mismatches_->show(rowsOf(
        state_.mismatches(), &HorizontalMismatch::targetKey,
        [this](const HorizontalMismatch& mismatch) {
            const QString key = mismatch.targetKey;
            auto* row = setElementKey(new MismatchRow, u"spross-horizontal-mismatch-warning-"_s + key);
            connect(row, &Card::clicked, this, [this, key] { emit editorWanted(key); });
            return row;
        },
        [this](MismatchRow* row, const HorizontalMismatch& mismatch) {
            row->refresh(mismatchText(state_, mismatch), !state_.isBusy());
        }));
}

void LayoutControlsPanel::refreshProfile()
{
    const QString kind = currentBarKind(state_);
    kinds_->setCurrent(kind);
    kinds_->setEnabled(!state_.isBusy());
    const QList<Choice> bars = barChoices(state_);
    QStringList shown;
    for (const Choice& bar : bars)
        shown << bar.key + (bar.isEnabled ? u"+"_s : u"-"_s);
    if (std::exchange(shownBars_, shown) != shown)
        bars_->setChoices(bars, bars.isEmpty() ? QString() : bars.first().key);
    bars_->setCurrent(state_.plan().barId);
    bars_->setEnabled(!state_.isBusy() && !state_.catalog().isEmpty());
    color_->set({.text = barColorText(state_), .icon = u"format_color_fill"_s});
}

void LayoutControlsPanel::refreshApplying()
{
    selection_->setText(selectionSummary(state_));
    if (!state_.isAnswerNear()) {
        applied_->setText(appliedSummary(state_));
        const QString obstacle = applyObstacle(state_);
        if (!obstacle.isEmpty()) // else it keeps its height
            obstacle_->setText(obstacle);
        obstacle_->setVisible(!obstacle.isEmpty());
        guidance_->setVisible(obstacle.isEmpty());
    }
    const int replaced = countSelectedItemsWithStoredBars(state_);
    replaced_->setVisible(replaced > 0);
    replaced_->setText(
        u"В %1 %2 уже есть шпросы. %3"_s.arg(replaced)
            .arg(pluralOf(replaced, u"отмеченной позиции", u"отмеченных позициях", u"отмеченных позициях"))
            .arg(state_.replacement() ? u"При сохранении изменится только их профиль."_s
                                      : u"При сохранении раскладка будет заменена."_s));
    for (ElidedLabel* warning : {replaced_, obstacle_})
        warning->setColor(layoutWarningColour(colorsOf(this)));
    delete_->setEnabled(mayDelete(state_));
}

void LayoutControlsPanel::placeStatus()
{
    constexpr int shadow = 8;
    const int edge = panelEdge - shadow;
    const int wide = QWidget::width() - 2 * edge;
    const int high = status_->sizeHint().height();
    status_->setGeometry(edge, height() - edge - high, wide, high);
    status_->raise();
}

void LayoutControlsPanel::changeEvent(QEvent* event)
{
    QWidget::changeEvent(event);
    if (event->type() == QEvent::PaletteChange)
        refreshApplying(); // one of its texts has a colour of its own
}

void LayoutControlsPanel::resizeEvent(QResizeEvent* event)
{
    QWidget::resizeEvent(event);
    placeStatus();
}

void LayoutControlsPanel::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.fillRect(rect(), mixed(colors.surface, colors.page, 0.6));
    painter.fillRect(0, 0, 1, height(), colors.outline);
}
