#include "specification/filling/filling_picker.h"

#include "specification/filling/all_glass_units_dialog.h"
#include "specification/filling/filling_groups.h"
#include "ui/controls/button.h"
#include "ui/display/text_lines.h"
#include "ui/layouts.h"
#include "ui/overlays/hint.h"
#include "ui/theme/icons.h"
#include "ui/theme/painting.h"

#include <QKeyEvent>
#include <QPainter>

using namespace Qt::StringLiterals;

static const QString withoutFilling = u"Без заполнения"_s;

// Shows the filling in force, in two lines where its name is long.
class FillingPicker::Field : public Pressable {
public:
    Field()
    {
        setSizePolicy(QSizePolicy::Expanding, QSizePolicy::Fixed);
        setCursor(Qt::PointingHandCursor);
        setHint(this, u"Выбрать заполнение"_s);
        setFixedHeight(48);
    }

    void show(const QString& text, bool isMissing)
    {
        setText(text);
        isMissing_ = isMissing;
        update();
    }

protected:
    bool event(QEvent* event) override
    {
        if (event->type() == QEvent::ToolTip) {
            TextLines lines;
            layOut(lines);
            if (lines.isCut()) { // a name that does not fit can be read whole
                showHint(this, rect(), text());
                return true;
            }
        }
        return Pressable::event(event);
    }

    void keyPressEvent(QKeyEvent* event) override
    {
        if (event->key() == Qt::Key_Down || event->key() == Qt::Key_F4)
            click();
        else
            Pressable::keyPressEvent(event);
    }

    void paintEvent(QPaintEvent* /*event*/) override
    {
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        drawBox(painter, rect(), 6, colors.surface, colors.outline);
        drawBox(painter, rect(), 6, stateLayer(colors.text));
        const QRectF end(width() - padding - arrow, (height() - arrow) / 2, arrow, arrow);
        drawIcon(painter, end, u"arrow_drop_down"_s, colors.secondaryText);
        TextLines lines;
        layOut(lines);
        const QColor ink = isMissing_ || !isEnabled() ? colors.secondaryText : colors.text;
        painter.setPen(isEnabled() ? ink : faded(ink, 0.65));
        lines.draw(painter, QPointF(padding, std::round((height() - lines.height()) / 2.0)));
        if (showsFocus())
            drawFocusRing(painter, rect(), 6, colors);
    }

private:
    static constexpr int padding = 10, arrow = 20, gap = 8;

    void layOut(TextLines& lines) const { lines.layOut(text(), textFont(13), width() - 2 * padding - arrow - gap, 2); }

    bool isMissing_ = false;
};

namespace {

// Puts the menu together line by line.
class FillingMenuMaker {
public:
    FillingMenuMaker(const FillingSectionModel& model, const UiColors& colors)
        : chosenId_(model.currentId()), colors_(colors)
    {
    }

    void addNone(bool isChosen)
    {
        const FillingTagPalette palette = noFillingPalette(colors_);
        add({.text = withoutFilling,
                .isCurrent = isChosen,
                .tint = {.ground = palette.background, .stripe = palette.accent, .edge = palette.border}},
            {.noFilling = true});
    }

    void addGroup(const QString& title, const QList<const OfferedFilling*>& fillings)
    {
        const auto palette = fillingGroupPalette(title, colors_);
        add(PopupRow::divider());
        PopupRow heading = PopupRow::heading(title);
        if (palette)
            heading.tint = {.ground = palette->headerBackground, .stripe = palette->accent};
        add(heading);
        for (const OfferedFilling* filling : fillings) {
            PopupRow row{.text = filling->label, .isCurrent = isChosen(*filling)};
            if (palette) { // one card with its heading
                row.tint = {.ground = palette->background, .stripe = palette->accent};
                row.height = 44;
            }
            hasChosen_ |= row.isCurrent;
            add(row, {.id = filling->item.id});
        }
    }

    bool hasChosen() const { return hasChosen_; }
    FillingMenu menu() const { return menu_; }

private:
    bool isChosen(const OfferedFilling& filling) const { return !chosenId_.isEmpty() && filling.item.id == chosenId_; }
    void add(const PopupRow& row, const FillingPickerEntry& entry = {})
    {
        menu_.rows.append(row);
        menu_.entries.append(entry);
    }

    QString chosenId_;
    const UiColors& colors_;
    bool hasChosen_ = false;
    FillingMenu menu_;
};

} // namespace

FillingMenu buildFillingMenuEntries(
    const FillingSectionModel& model, const QStringList& recentIds, const UiColors& colors)
{
    constexpr int mostOfGroup = 3;
    const bool isWithout = model.mode == GlassSelectionMode::withoutGlass;
    FillingMenuMaker maker(model, colors);
    maker.addNone(isWithout);
    const auto order = compareFillingsForMenu(model.offered, recentIds);
    for (const FillingGroup& group : groupFillings(model.offered, order, mostOfGroup)) {
        QList<const OfferedFilling*> fillings;
        for (const int at : group.items)
            fillings.append(&model.offered[at]);
        maker.addGroup(group.title, fillings);
    }
    const OfferedFilling* chosen = isWithout ? nullptr : fillingWithId(model.offered, model.currentId());
    if (chosen && !maker.hasChosen())
        maker.addGroup(u"Выбрано"_s, {chosen});
    return maker.menu();
}

FillingPicker::FillingPicker(QSettings* preferences, QWidget* parent)
    : QWidget(parent), recent_(preferences), field_(new Field),
      all_(new Button({.text = u"Все"_s, .kind = ButtonKind::outlined, .height = 48}))
{
    auto* row = rowIn(this, 8);
    row->addWidget(field_, 1);
    row->addWidget(all_);
    setHint(all_, u"Все стеклопакеты"_s);
    all_->setEnabled(false); // until there are some
    connect(field_, &Pressable::clicked, this, &FillingPicker::openMenu);
    connect(all_, &Button::clicked, this, &FillingPicker::openAllGlassUnitsDialog);
}

void FillingPicker::show(const FillingSectionModel& model)
{
    const bool isNew = !model.offered.isSharedWith(model_.offered);
    model_ = model;
    const bool isWithout = model.mode == GlassSelectionMode::withoutGlass;
    const bool isMixed = model.isMixed && !isWithout;
    const OfferedFilling* offered = isWithout ? nullptr : fillingWithId(model.offered, model.currentId());
    const QString chosen = offered ? offered->label : model.formerLabel;
    field_->show(isWithout      ? withoutFilling
            : isMixed           ? u"Различные"_s
            : !chosen.isEmpty() ? chosen
                                : u"Не выбрано"_s,
        !isWithout && !isMixed && chosen.isEmpty());
    if (!isNew)
        return;
    all_->setEnabled(std::ranges::any_of(model.offered, &OfferedFilling::isGlassUnit));
    if (dialog_)
        dialog_->offer(model.offered, recent_.ids());
}

Task<> FillingPicker::openMenu()
{
    const FillingMenu menu = buildFillingMenuEntries(model_, recent_.ids(), colorsOf(this));
    constexpr int mostHeight = 520;
    const auto index = co_await chooseFromList(
        *this, menu.rows, {.popup = {.mostHeight = mostHeight}, .rowHeight = 48, .textSize = 13});
    if (index)
        onFillingPicked(menu.entries[*index]);
}

Task<> FillingPicker::openAllGlassUnitsDialog()
{
    dialog_ = new AllGlassUnitsDialog(model_.offered, model_.currentId(), recent_.ids());
    emit allOpened();
    const auto id = co_await openDialog(*this, dialog_.data());
    if (id)
        onFillingPicked({.id = *id});
}

void FillingPicker::onFillingPicked(const FillingPickerEntry& entry)
{
    recent_.rememberRecentGlassType(entry.id);
    emit picked(entry);
}
