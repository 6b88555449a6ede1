#include "tools/gallery/exhibit.h"
#include "ui/controls/card.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/painting.h"

#include <QCheckBox>
#include <QLineEdit>
#include <QPainter>
#include <QPlainTextEdit>
#include <QPushButton>
#include <QRadioButton>
#include <QSlider>
#include <QTableWidget>

using namespace Qt::StringLiterals;

namespace {

// Every role of the theme, with the text that stands on it.
class RolesPage : public QWidget {
    void paintEvent(QPaintEvent* /*event*/) override
    {
        struct Role {
            QString name;
            QColor color, text;
        };
        const UiColors& c = colorsOf(this);
        const Role roles[] = {{u"page"_s, c.page, c.text}, {u"page"_s, c.page, c.secondaryText},
            {u"surface"_s, c.surface, c.text}, {u"surface"_s, c.surface, c.secondaryText},
            {u"surface, error"_s, c.surface, c.error}, {u"surface, attention"_s, c.surface, c.attention},
            {u"surface, success"_s, c.surface, c.success}, {u"surface, accent"_s, c.surface, c.accent},
            {u"field"_s, c.field, c.text}, {u"outline"_s, c.outline, c.text},
            {u"fieldOutline"_s, c.fieldOutline, c.text}, {u"main"_s, c.main, c.onMain},
            {u"accent"_s, c.accent, c.onAccent}, {u"error"_s, c.error, c.onError}, {u"bar"_s, c.bar, c.onBar},
            {u"rail"_s, c.rail.background, c.rail.other}, {u"rail, chosen"_s, c.rail.indicator, c.rail.chosenIcon},
            {u"bottom bar"_s, c.bottomBar.background, c.bottomBar.other},
            {u"bottom bar, chosen"_s, c.bottomBar.indicator, c.bottomBar.chosenText}};
        QPainter painter(this);
        int index = 0;
        for (const Role& role : roles) {
            const QRect box(24 + index % 4 * 200, 24 + index / 4 * 76, 188, 64);
            drawBox(painter, box, 8, role.color, c.outline);
            painter.setPen(role.text);
            painter.drawText(
                box.adjusted(12, 0, -12, 0), Qt::AlignVCenter, role.name + u"\nСеверная 128 400 ₽"_s);
            ++index;
        }
    }
};

const Exhibit roles(u"style-roles"_s, [] { return new RolesPage; });

void addButtons(QBoxLayout* column)
{
    auto* row = addRow(column, 12);
    auto* main = new QPushButton(u"Сохранить"_s);
    main->setDefault(true);
    auto* flat = new QPushButton(u"Отмена"_s);
    flat->setFlat(true);
    auto* disabled = new QPushButton(u"Недоступно"_s);
    disabled->setEnabled(false);
    for (auto* button : {main, new QPushButton(u"Обычная"_s), flat, disabled})
        row->addWidget(button);
    row->addStretch(1);
}

void addTicks(QBoxLayout* column)
{
    auto* row = addRow(column, 24);
    auto* partly = new QCheckBox(u"Частично"_s);
    partly->setTristate(true);
    partly->setCheckState(Qt::PartiallyChecked);
    auto* ticked = new QCheckBox(u"Москитная сетка"_s);
    ticked->setChecked(true);
    auto* chosen = new QRadioButton(u"С монтажом"_s);
    chosen->setChecked(true);
    auto* disabled = new QCheckBox(u"Недоступно"_s);
    disabled->setEnabled(false);
    for (QWidget* tick : std::initializer_list<QWidget*>{
             ticked, new QCheckBox(u"Подоконник"_s), partly, disabled, chosen, new QRadioButton(u"Без монтажа"_s)})
        row->addWidget(tick);
    row->addStretch(1);
}

const Exhibit widgets(u"style-widgets"_s, [] {
    auto* page = new QWidget;
    auto* column = columnIn(page, 16, {24, 24, 24, 24});
    addButtons(column);
    addTicks(column);
    auto* fields = addRow(column, 12);
    auto* line = new QLineEdit(u"Лесная улица, 7"_s);
    auto* empty = new QLineEdit;
    empty->setPlaceholderText(u"Подсказка"_s);
    auto* disabled = new QLineEdit(u"Недоступно"_s);
    disabled->setEnabled(false);
    for (auto* field : {line, empty, disabled})
        fields->addWidget(field);
    auto* slider = new QSlider(Qt::Horizontal);
    slider->setValue(40);
    column->addWidget(slider);
    column->addWidget(new QPlainTextEdit(u"Несколько строк\nпростого текста"_s));
    auto* table = new QTableWidget(40, 4);
    table->setHorizontalHeaderLabels({u"Артикул"_s, u"Название"_s, u"Количество"_s, u"Цена"_s});
    for (int i = 0; i < 160; ++i)
        table->setItem(i / 4, i % 4, new QTableWidgetItem(u"Строка %1"_s.arg(i / 4 + 1)));
    table->selectRow(2);
    column->addWidget(table, 1);
    return page;
});

} // namespace
