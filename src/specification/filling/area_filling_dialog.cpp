#include "specification/filling/area_filling_dialog.h"

#include "construction/edits/filling_edits.h"
#include "specification/filling/filling_groups.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/display/icon_view.h"
#include "ui/layouts.h"
#include "ui/lists/lazy_rows.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

constexpr int groupRadius = 7, groupGap = 10;

// The band over the fillings of a group, after the gap to the group before.
class GroupBand : public QWidget {
public:
    explicit GroupBand(const QString& title) : title_(title)
    {
        auto* label = new ElidedLabel(title, {.size = 12, .weight = Weight::bold, .lines = 2});
        rowIn(this, 0, {37, groupGap + 9, 12, 9})->addWidget(label);
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const FillingTagPalette palette = fillingGroupTint(title_, colorsOf(this));
        const QRectF band = QRectF(rect()).adjusted(0, groupGap, 0, 0);
        QPainter painter(this);
        painter.setClipRect(band);
        drawBox(
            painter, band.adjusted(0, 0, 0, 2 * groupRadius), groupRadius, palette.headerBackground, palette.border);
        drawBox(painter, QRectF(12, band.center().y() - 1.5, 16, 3), 1.5, palette.accent);
    }

private:
    QString title_;
};

class AreaFillingRow : public Pressable {
public:
    AreaFillingRow(const OfferedFilling& filling, const QString& group, bool isOwn, bool isLast)
        : group_(group), isOwn_(isOwn), isLast_(isLast)
    {
        setText(filling.label);
        setCursor(Qt::PointingHandCursor);
        auto* row = rowIn(this, 8, {12, 12, 12, 12});
        row->addWidget(
            new ElidedLabel(filling.label, {.size = 13, .weight = isOwn ? Weight::bold : Weight::medium, .lines = 4}),
            1);
        if (isOwn)
            row->addWidget(new IconView(u"check"_s, 18, &UiColors::main));
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        const FillingTagPalette palette = fillingGroupTint(group_, colors);
        QPainter painter(this);
        painter.setClipRect(rect());
        const QRectF card = QRectF(rect()).adjusted(0, -2 * groupRadius, 0, isLast_ ? 0 : 2 * groupRadius);
        drawBox(painter, card, groupRadius, palette.background, palette.border);
        if (isOwn_)
            drawBox(painter, card, groupRadius, faded(colors.main, colors.isDark ? 0.12 : 0.08));
        painter.fillRect(rect().adjusted(1, 0, -1, isLast_ ? -1 : 0), stateLayer(colors.text));
        painter.fillRect(QRect(1, 0, width() - 2, 1), colors.outline);
        if (showsFocus())
            drawFocusRing(painter, rect(), 4, colors);
    }

private:
    QString group_;
    bool isOwn_, isLast_;
};

class UseCommonCard : public Card {
public:
    UseCommonCard(const QString& common, bool isChosen) : Card({.isClickable = true}), isChosen_(isChosen)
    {
        const QString title = u"Использовать общее заполнение"_s;
        const QString text = common.isEmpty() ? u"Не выбрано"_s : common;
        auto* row = rowIn(this, 12);
        row->addWidget(new IconView(u"layers_clear"_s, 22));
        auto* texts = addColumn(row, 2, 1);
        texts->addWidget(new ElidedLabel(title, {.weight = isChosen ? Weight::bold : Weight::medium, .lines = 4}));
        texts->addWidget(new ElidedLabel(text, {.size = 12, .color = &UiColors::secondaryText, .lines = 4}));
        if (isChosen)
            row->addWidget(new IconView(u"check"_s, 18, &UiColors::main));
        setAccessibleName(title + u": "_s + text);
    }

protected:
    void paintEvent(QPaintEvent* event) override
    {
        if (isChosen_)
            setFilling(commonFillingTint(colorsOf(this)).background);
        Card::paintEvent(event);
    }

private:
    bool isChosen_;
};

QString labelOf(const GlassSnapshot& glass, const OfferedFillings& offered)
{
    const OfferedFilling* known = fillingWithId(offered, glass.id);
    if (const QString former = formerFillingLabel(glass, offered); !former.isEmpty())
        return former;
    return known ? known->label : fillingOptionLabel(fillingFromSnapshot(glass));
}

struct AreaRow {
    QString group;
    int filling = -1; // -1: the band of the group
    bool isLast = false;
};

} // namespace

AreaFillingDialog::AreaFillingDialog(const AreaFillingOptions& options)
    : DialogOf({.title = u"Заполнение области"_s, .width = 520, .isTall = true, .mostHeight = 680}),
      rows_(new LazyRows({.padding = {24, 0, 24, 0}, .gap = 0, .usualHeight = 44}))
{
    rows_->setHeader(makeHead(options));
    showGroups(options);
    setContent(rows_);
    addCancelButton();
}

QWidget* AreaFillingDialog::makeHead(const AreaFillingOptions& options)
{
    auto* head = new QWidget;
    auto* column = columnIn(head, 12);
    column->addWidget(new ElidedLabel(options.area, {.color = &UiColors::secondaryText, .lines = 0}));
    auto* common = new UseCommonCard(options.common, !options.own);
    column->addWidget(common);
    if (options.offered.isEmpty())
        column->addWidget(new ElidedLabel(u"Нет доступных заполнений для текущего профиля."_s, {.lines = 0}));
    connect(common, &Card::clicked, this, [this] { closeWith({.useCommon = true}); });
    return head;
}

void AreaFillingDialog::showGroups(const AreaFillingOptions& options)
{
    QList<AreaRow> rows;
    RowSource source;
    for (const FillingGroup& group : groupFillings(options.offered, compareFillingsByLabel(options.offered))) {
        rows.append({.group = group.title});
        for (const int at : group.items)
            rows.append({.group = group.title, .filling = at});
        rows.last().isLast = true;
    }
    for (qsizetype at = 0; at < rows.size(); ++at)
        source.keys.append(QString::number(at));
    source.make = [this, rows, options](qsizetype at) -> QWidget* {
        const AreaRow& row = rows[at];
        if (row.filling < 0)
            return new GroupBand(row.group);
        const OfferedFilling& filling = options.offered[row.filling];
        const bool isOwn = options.own && filling.item.id == options.own->id
            && formerFillingLabel(*options.own, options.offered).isEmpty(); // a corrected one can be taken instead
        auto* line = new AreaFillingRow(filling, row.group, isOwn, row.isLast);
        connect(line, &Pressable::clicked, this, [this, id = filling.item.id] { closeWith({.id = id}); });
        return line;
    };
    source.refresh = [](QWidget*, qsizetype) {};
    rows_->show(source);
}

Task<> chooseAreaFilling(QWidget& opener, SpecificationState& state, AreaTarget area, QString areaName)
{
    const Construction& construction = state.facts().construction();
    const GlassSnapshot* filling = ownFillingOf(construction, area);
    const auto& common = construction.glassSnapshot;
    AreaFillingOptions options{.area = areaName,
        .common = common ? labelOf(*common, state.filling().offered) : QString(),
        .own = filling ? std::optional(*filling) : std::nullopt,
        .offered = state.filling().offered};
    auto* dialog = new AreaFillingDialog(options);
    QObject::connect(&state, &State::changed, dialog, [&state, dialog, options]() mutable {
        if (!state.filling().offered.isSharedWith(options.offered)) {
            options.offered = state.filling().offered;
            dialog->showGroups(options);
        }
    });
    state.fillingActions().renewFillings();
    const auto choice = co_await openDialog(opener, dialog);
    const OfferedFilling* own = choice ? fillingWithId(state.filling().offered, choice->id) : nullptr;
    if (own || (choice && choice->useCommon))
        state.fillingActions().chooseAreaFilling(area, own ? std::optional(own->item) : std::nullopt);
}
