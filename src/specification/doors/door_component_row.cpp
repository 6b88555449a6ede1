/*
 * Shows one door part as a card to press: a radio mark, the texts and the supplier's logo. The
 * texts and the logo are child widgets in a layout, while the radio mark is painted by the row
 * itself in the margin that the layout leaves free. Everything is set in the constructor, so a row
 * stands for one part and one state of choice.
 */
#include "specification/doors/door_component_row.h"

#include "catalog_data/door_components.h"
#include "construction/hardware/door_component_kinds.h"
#include "core/json.h"
#include "specification/doors/door_hardware_model.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/layouts.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

namespace {

QString detailsOfDoorComponent(const QJsonObject& component)
{
    const QString groupCode = textOf(component, u"component_group");
    const QString kindCode = textOf(component, u"component_kind");
    const DoorComponentGroup* group = doorComponentGroup(groupCode);
    const DoorComponentKind* kind = doorComponentKind(kindCode);
    // A code that has no entry in the tables is shown as it came, so an unfamiliar group or kind
    // doesn't vanish.
    QStringList parts{trimmedTextOf(component, u"article"), group ? group->pickerLabel : groupCode,
        kind ? kind->pickerLabel : kindCode, trimmedTextOf(component, u"manufacturer")};
    if (const QJsonValue backset = component.value("backset_mm"_L1); parseNumeric(backset))
        parts.append(u"дорн %1 мм"_s.arg(formatDoorNumber(backset)));
    // In Qt a null string equals an empty one, so this drops every blank part. Otherwise the
    // joined text would have two bullets in a row.
    parts.removeAll(QString());
    return parts.join(u" • "_s);
}

} // namespace

// One word gives up to four letters, several give the first letters of up to three: "alpha" is
// "ALPH", "alpha beta gamma delta" is "ABG". A blank name gives "SUP".
QString supplierInitials(const QString& supplier)
{
    const QStringList words = supplier.simplified().split(u' ', Qt::SkipEmptyParts);
    if (words.isEmpty())
        return u"SUP"_s;
    if (words.size() == 1)
        return words.first().toUpper().left(4);
    QString letters;
    // `first()` must not be asked for more than there is, hence the minimum. Taking one letter is
    // fine because empty words were skipped.
    for (const QString& word : words.first(std::min<qsizetype>(3, words.size())))
        letters += word.first(1).toUpper();
    return letters;
}

DoorSupplierLogo::DoorSupplierLogo(const QString& supplier, QWidget* parent)
    : QWidget(parent), text_(supplierInitials(supplier)), isMark_(doorSupplierKey(supplier) == "tbm"_L1)
{
    // The full name goes here, as the painted text is only an abbreviation.
    setAccessibleName(isMark_ ? u"ТБМ"_s : supplier);
    setToolTip({});
    if (isMark_) {
        text_ = u"ТБМ"_s;
        setElementKey(this, u"door-hardware-supplier-logo-tbm"_s);
    }
    // The same size for each supplier keeps the texts of all rows equally wide; a narrower badge
    // is set to the right inside of it.
    setFixedSize(70, 30);
}

void DoorSupplierLogo::paintEvent(QPaintEvent* /*event*/)
{
    const UiColors& colors = colorsOf(this);
    QPainter painter(this);
    painter.setFont(textFont(isMark_ ? 18 : 11, Weight::bold));
    painter.setPen(isMark_ ? colors.text : colors.secondaryText);
    if (isMark_)
        return drawLine(painter, rect(), text_, Qt::AlignRight);
    // Eight pixels on either side of the text: a text of 34 gives a badge of 50, which starts at
    // 20 in the width of 70. The local `width` hides the method, so that is called through `this`.
    const int width = painter.fontMetrics().horizontalAdvance(text_) + 16;
    const QRectF badge(this->width() - width, 4, width, 22);
    drawBox(painter, badge, 6, {}, colors.outline);
    drawLine(painter, badge, text_, Qt::AlignHCenter);
}

DoorComponentRow::DoorComponentRow(const QJsonObject& component, bool isChosen, QWidget* parent)
    : Card({.isClickable = true, .padding = 0}, parent), isChosen_(isChosen)
{
    const QString name = textOr(component.value("name"_L1), u"Комплектующая"_s);
    const QString article = trimmedTextOf(component, u"article");
    setText(name);
    setAccessibleName(article.isEmpty() ? name : name + u", артикул "_s + article);
    setChosen(isChosen);
    // The left margin is the room for the radio mark, which `paintEvent` draws at 12, 10. The two
    // have to change together, or the mark runs into the texts.
    auto* row = rowIn(this, 12, {12 + tickSize + 12, 10, 12, 10});
    auto* texts = addColumn(row, 2, 1);
    texts->addWidget(new ElidedLabel(name, {.weight = Weight::medium, .lines = 4}));
    texts->addWidget(new ElidedLabel(
        detailsOfDoorComponent(component), {.size = 12, .color = &UiColors::secondaryText, .lines = 3}));
    if (const QString notes = trimmedTextOf(component, u"notes"); !notes.isEmpty())
        texts->addWidget(new ElidedLabel(notes, {.size = 12, .color = &UiColors::secondaryText, .lines = 4}));
    row->addWidget(new DoorSupplierLogo(doorComponentSupplier(component)), 0, Qt::AlignTop);
}

void DoorComponentRow::paintEvent(QPaintEvent* event)
{
    // The card goes first, since its background would cover the mark.
    Card::paintEvent(event);
    QPainter painter(this);
    drawRadio(painter, QRectF(12, 10, tickSize, tickSize), isChosen_, colorsOf(this));
}
