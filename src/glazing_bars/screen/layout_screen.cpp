#include "glazing_bars/screen/layout_screen.h"

#include "core/json.h"
#include "glazing_bars/layout_colors.h"
#include "glazing_bars/plan_changes.h"
#include "glazing_bars/screen/layout_panels.h"
#include "glazing_bars/screen/template_picker.h"
#include "glazing_bars/sketch/overall_sketch.h"
#include "ui/controls/card.h"
#include "ui/controls/icon_button.h"
#include "ui/controls/menu.h"
#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/overlays/overlay_host.h"
#include "ui/pages/page_bar.h"

#include <QPainter>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// A short piece of a guide, in its colour.
class GuideSample : public QWidget {
public:
    explicit GuideSample(QColor (*color)(const UiColors&)) : color_(color) { setFixedSize(24, 2); }

protected:
    void paintEvent(QPaintEvent* /*event*/) override { QPainter(this).fillRect(rect(), color_(colorsOf(this))); }

private:
    QColor (*color_)(const UiColors&);
};

QString scaleLabel(const QString& choice)
{
    return choice == "auto"_L1 ? u"Авто"_s : choice + u'%';
}

} // namespace

GlazingBarLayoutScreen::GlazingBarLayoutScreen(ApiClient& api, QSettings& preferences, const QString& userId,
    const QJsonObject& order, const QList<QJsonObject>& bars)
    : DialogOf({.hasCross = false}), state_(api, order, bars), actions_(state_, *this, preferences, userId)
{
    setTitle(u"Раскладка шпросов"_s);
    auto* content = new QWidget;
    auto* column = columnIn(content, 0);
    column->addWidget(buildBar());
    auto* row = addRow(column, 0, 1);
    auto* centre = addColumn(row, 0, 1);
    centre->addWidget(buildBanner());
    sketch_ = new OverallSketch(state_);
    centre->addWidget(sketch_, 1);
    centre->addWidget(buildLegend());
    panel_ = new LayoutControlsPanel(state_);
    row->addWidget(panel_);
    setContent(content);
    connectSketch();
    connectPanel();
    connect(&state_, &State::changed, this, &GlazingBarLayoutScreen::refresh);
    connect(&actions_, &LayoutOperations::closed, this, [this] { closeWith(true); });
    refresh();
}

QWidget* GlazingBarLayoutScreen::buildBar()
{
    auto* bar = new PageBar(u"Раскладка шпросов"_s);
    close_ = setElementKey(new IconButton({.icon = u"close"_s, .hint = u"Закрыть"_s}), u"spross-workspace-close"_s);
    bar->setLeading(close_);
    connect(close_, &IconButton::clicked, this, &GlazingBarLayoutScreen::leaveScreen);
    scale_ = setElementKey(
        new Button({.text = {}, .icon = u"zoom_in"_s, .iconAfter = u"arrow_drop_down"_s, .kind = ButtonKind::text}),
        u"spross-overview-scale-menu"_s);
    setHint(scale_, u"Масштаб общего эскиза"_s);
    refresh_ = new Button({.text = u"Обновить"_s, .icon = u"refresh"_s, .kind = ButtonKind::text});
    apply_ = new Button({.text = {}, .icon = u"check"_s, .kind = ButtonKind::filled});
    for (Button* action : {scale_, refresh_, apply_})
        bar->addAction(action);
    connect(scale_, &Button::clicked, this, &GlazingBarLayoutScreen::chooseScale);
    connect(refresh_, &Button::clicked, this, &GlazingBarLayoutScreen::refreshAutomaticLayout);
    connect(apply_, &Button::clicked, &actions_, &LayoutOperations::applyGlazingBarLayout);
    return bar;
}

QWidget* GlazingBarLayoutScreen::buildBanner()
{
    auto* place = new QWidget;
    banner_ = new Card({.padding = 8});
    banner_->setEdge(&UiColors::error);
    auto* row = withGap(new QHBoxLayout(banner_), 8, {12, 6, 6, 6});
    banner_->setContentsMargins({});
    row->addWidget(new IconView(u"error_outline"_s, 20, &UiColors::error));
    bannerText_ = new ElidedLabel({}, {.lines = 4});
    row->addWidget(bannerText_, 1);
    retryDimensions_ = setElementKey(new Button({.text = u"Повторить запись размеров"_s, .kind = ButtonKind::tonal}),
        u"spross-retry-annotation-sync"_s);
    closeScreen_ = new Button({.text = u"Закрыть экран"_s, .kind = ButtonKind::text});
    closeBanner_ = new Button({.text = u"Закрыть"_s, .kind = ButtonKind::text});
    for (Button* action : {retryDimensions_, closeScreen_, closeBanner_})
        row->addWidget(action);
    connect(retryDimensions_, &Button::clicked, &actions_, &LayoutOperations::retryEditorAnnotationWrites);
    connect(closeScreen_, &Button::clicked, this, &GlazingBarLayoutScreen::leaveScreen);
    connect(closeBanner_, &Button::clicked, this, [this] { state_.tellError({}); });
    columnIn(place, 0, {sketchGap, sketchGap, sketchGap, 0})->addWidget(banner_);
    return place;
}

QWidget* GlazingBarLayoutScreen::buildLegend()
{
    auto* legend = new QWidget;
    auto* row = rowIn(legend, 6, {12, 4, 12, 6});
    row->addWidget(new GuideSample(bottomGuideColor));
    row->addWidget(new ElidedLabel(u"Низ"_s, {.size = 12}));
    row->addSpacing(12);
    row->addWidget(new GuideSample(topGuideColor));
    row->addWidget(new ElidedLabel(u"Верх"_s, {.size = 12}));
    row->addWidget(new ElidedLabel(u"ПКМ по позиции — выравнивание"_s,
                       {.size = 12, .color = &UiColors::secondaryText, .alignment = Qt::AlignRight}),
        1);
    return legend;
}

void GlazingBarLayoutScreen::connectSketch()
{
    connect(sketch_, &OverallSketch::tickPressed, this, &GlazingBarLayoutScreen::tick);
    connect(sketch_, &OverallSketch::editorWanted, this, &GlazingBarLayoutScreen::openEditor);
    connect(sketch_, &OverallSketch::distancePressed, this, &GlazingBarLayoutScreen::editGuideDistance);
    connect(sketch_, &OverallSketch::guideMenuWanted, this,
        [this](const QString& key, SketchCard* card, QPoint place) { showGuideMenu(key, card->mapTo(this, place)); });
}

void GlazingBarLayoutScreen::connectPanel()
{
    connect(panel_, &LayoutControlsPanel::templateWanted, this, &GlazingBarLayoutScreen::pickTemplate);
    connect(panel_, &LayoutControlsPanel::barWanted, &actions_, &LayoutOperations::chooseBar);
    connect(panel_, &LayoutControlsPanel::deleteWanted, &actions_, &LayoutOperations::deleteGlazingBarLayouts);
    connect(panel_, &LayoutControlsPanel::localGridWanted, this, &GlazingBarLayoutScreen::switchToLocalGrid);
    connect(panel_, &LayoutControlsPanel::editorWanted, this, &GlazingBarLayoutScreen::openEditor);
    connect(panel_, &LayoutControlsPanel::retried, this, [this] {
        if (state_.request())
            state_.previews().requestLayoutPreview(*state_.request());
    });
}

const UiColors& GlazingBarLayoutScreen::colors() const
{
    colors_ = glazingBarLayoutPalette(colorsOf(parentWidget()));
    return colors_;
}

void GlazingBarLayoutScreen::paintEvent(QPaintEvent* /*event*/)
{
    QPainter(this).fillRect(rect(), colors().page);
}

void GlazingBarLayoutScreen::cancel()
{
    if (!mayClose())
        return;
    if (state_.hasChangedOrder() || state_.isBusy()) // what is being written may arrive yet
        closeWith(true);
    else
        closeDialog(this);
}

Task<> GlazingBarLayoutScreen::leaveScreen()
{
    if (mayClose())
        co_await leave();
}

void GlazingBarLayoutScreen::refresh()
{
    refreshBar();
    refreshBanner();
    sketch_->refresh();
    panel_->refresh();
    setBusy(state_.isBusy());
    const OverlayHost* host = OverlayHost::of(this);
    if (host && !host->isOnTop(this))
        wantedEditor_.clear(); // the member has gone on to something else
    if (!wantedEditor_.isEmpty() && !state_.isPreviewPending() && !state_.isBusy())
        openEditor(std::exchange(wantedEditor_, {}));
}

void GlazingBarLayoutScreen::refreshBar()
{
    scale_->setText(u"Масштаб: "_s + scaleLabel(sketch_->scaleChoice()));
    refresh_->setEnabled(
        !state_.isBusy() && !state_.isPreviewPending() && !state_.replacement() && state_.request().has_value());
    apply_->setText(applyButtonText(state_));
    apply_->setEnabled(mayApply(state_) || state_.isBusy());
    apply_->setBusy(state_.isBusy());
    setHint(apply_, applyHint(state_));
}

void GlazingBarLayoutScreen::refreshBanner()
{
    const bool owesDimensions = actions_.owesDimensions();
    QString text = state_.errorText();
    if (text.isEmpty() && owesDimensions) // until they are written, whatever else was done meanwhile
        text = u"Закреплённые размеры не записаны."_s;
    if (!text.isEmpty())
        text[0] = text[0].toUpper(); // some reasons mostly end a sentence
    banner_->parentWidget()->setVisible(!text.isEmpty());
    bannerText_->setText(text);
    retryDimensions_->setVisible(owesDimensions);
    closeScreen_->setVisible(owesDimensions);
    closeBanner_->setVisible(!owesDimensions);
}

void GlazingBarLayoutScreen::tick(const QString& targetKey)
{
    const bool isTicked = state_.plan().targetKeys.contains(targetKey);
    state_.setPlan(withTick(state_.order(), state_.plan(), state_.catalog(), targetKey, !isTicked));
}

Task<> GlazingBarLayoutScreen::chooseScale()
{
    QList<MenuEntry<QString>> entries;
    for (const QString& choice : {u"auto"_s, QString(), u"100"_s, u"80"_s, u"60"_s, u"50"_s, u"40"_s})
        entries << (choice.isEmpty() ? MenuEntry<QString>{{}, PopupRow::divider()}
                                     : MenuEntry<QString>{choice,
                                         {.text = scaleLabel(choice), .isCurrent = choice == sketch_->scaleChoice()}});
    if (const auto choice = co_await showMenuUnder<QString>(*this, *scale_, entries)) {
        sketch_->setScaleChoice(*choice);
        refreshBar();
    }
}

Task<> GlazingBarLayoutScreen::showGuideMenu(QString targetKey, QPoint place)
{
    const auto action = co_await showMenuAt<GuideAction>(*this, place,
        {
            {GuideAction::base, {.text = u"Привязать осевые линии к этому окну"_s, .icon = u"push_pin"_s}},
            {{}, PopupRow::divider()},
            {GuideAction::bottom, {.text = u"Совместить низ с зелёной линией"_s, .icon = u"vertical_align_bottom"_s}},
            {GuideAction::top, {.text = u"Совместить верх с жёлтой линией"_s, .icon = u"vertical_align_top"_s}},
        });
    if (action)
        state_.setPlan(withGuideAction(state_.order(), state_.plan(), targetKey, *action));
}

Task<> GlazingBarLayoutScreen::editGuideDistance(QString targetKey, GuideSide side)
{
    const GlazingBarLayoutTarget* target = state_.order().target(targetKey);
    const int most = target ? mostGuideDistance(state_.order(), state_.plan(), *target) : 0;
    if (most == 0)
        co_return;
    const int distance = qRound(guideDistance(state_.order(), state_.plan(), *target, side));
    const auto typed = co_await promptDialog(*this,
        {.title = side == GuideSide::top ? u"Расстояние от жёлтой линии"_s : u"Расстояние от зелёной линии"_s,
            .help = u"Допустимо от 0 до %1 мм. Второй размер пересчитается автоматически."_s.arg(most),
            .value = QString::number(distance),
            .suffix = u"мм"_s,
            .isWholeNumber = true,
            .confirmText = u"Изменить"_s,
            .fieldKey = u"spross-guide-gap-input"_s,
            .confirmKey = u"spross-guide-gap-save"_s,
            .width = 500}); // the help on one line
    target = state_.order().target(targetKey);
    if (!typed || !target)
        co_return;
    const std::optional<double> wanted = parseNumericText(QStringView(*typed));
    if (wanted && *wanted >= 0 && *wanted <= most)
        state_.setPlan(withGuideDistance(state_.order(), state_.plan(), *target, side, *wanted));
    else
        state_.tellError(u"Введите расстояние от 0 до %1 мм."_s.arg(most));
}

Task<> GlazingBarLayoutScreen::pickTemplate()
{
    const auto key = co_await showGlazingBarTemplatePicker(*this, state_.plan().templateKey);
    const GlazingBarLayoutTemplate* layout = key ? layoutTemplate(*key) : nullptr;
    if (layout && hasTickedManualAxes(state_.plan())
        && !co_await confirmDialog(*this,
            {.title = u"Сбросить ручные правки?"_s,
                .text = u"Шаблон заново разложит шпросы в отмеченных позициях. Ручные смещения осей в них будут "
                        "сброшены."_s,
                .confirmText = u"Применить шаблон"_s,
                .cancelText = u"Вернуться"_s,
                .isDestructive = true}))
        co_return;
    if (layout)
        state_.setPlan(withLayoutTemplate(state_.order(), state_.plan(), *layout));
}

Task<> GlazingBarLayoutScreen::refreshAutomaticLayout()
{
    if (hasTickedManualAxes(state_.plan())
        && !co_await confirmDialog(*this,
            {.title = u"Сбросить ручные правки?"_s,
                .text = u"Обновление заново построит автоматический вариант и удалит несохранённые ручные смещения "
                        "осей."_s,
                .confirmText = u"Обновить"_s,
                .isDestructive = true}))
        co_return;
    state_.setPlan(withFreshLayout(state_.order(), state_.plan()));
    if (state_.request())
        co_await state_.previews().requestLayoutPreview(*state_.request(), true);
}

Task<> GlazingBarLayoutScreen::switchToLocalGrid()
{
    if (state_.plan().layoutMode == "per_pane"_L1 || state_.isBusy())
        co_return;
    const QStringList itemIds = selectedLayoutItemIds(state_.order(), state_.plan());
    const bool losesWork = hasTickedManualAxes(state_.plan())
        || std::ranges::any_of(
            state_.plan().horizontalCounts.keys(), [&](const PaneRef& pane) { return itemIds.contains(pane.itemId); });
    if (losesWork
        && !co_await confirmDialog(*this,
            {.title = u"Сменить режим раскладки?"_s,
                .text = u"При смене режима индивидуальные количества и ручные смещения осей будут сброшены."_s,
                .confirmText = u"Сменить режим"_s,
                .isDestructive = true}))
        co_return;
    state_.setPlan(withLocalGrid(state_.order(), state_.plan()));
}

void GlazingBarLayoutScreen::openEditor(const QString& targetKey)
{
    if (state_.isPreviewPending()) { // its answer would change what the editor starts from
        wantedEditor_ = targetKey;
        return;
    }
    actions_.openGlazingBarPositionEditor(targetKey);
}

Task<bool> showGlazingBarLayout(
    QWidget& page, ApiClient& api, QSettings& preferences, QString userId, QJsonObject order, QList<QJsonObject> bars)
{
    auto* screen = new GlazingBarLayoutScreen(api, preferences, userId, order, bars);
    co_return (co_await openDialog(page, screen, DialogShape::wholeWindow)).value_or(false);
}
