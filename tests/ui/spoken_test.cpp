#include "tests/support/heard_texts.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/controls/card.h"
#include "ui/controls/menu.h"
#include "ui/fields/dropdown_picker.h"
#include "ui/fields/quantity_stepper.h"
#include "ui/fields/search_field.h"
#include "ui/layouts.h"
#include "ui/overlays/popup_list_view.h"

namespace spoken_test {

using namespace Qt::StringLiterals;

// What somebody learns who does not see the screen.

TEST(Spoken, whatAPressHasChangedIsHeard)
{
    auto* page = new QWidget;
    auto* column = columnIn(page);
    auto* quantity = new QuantityStepper;
    quantity->setSubject(u"Позиция 2"_s);
    QObject::connect(quantity, &QuantityStepper::wanted, quantity, [=](int wanted) { quantity->set(wanted); });
    auto* width = new TextField({.label = u"Ширина"_s});
    auto* search = new SearchField(u"Поиск"_s);
    QObject::connect(search, &SearchField::searched, search, [=] { search->tellFound(12, true); });
    for (QWidget* part : {static_cast<QWidget*>(quantity), static_cast<QWidget*>(width), static_cast<QWidget*>(search)})
        column->addWidget(part);
    const TestWindow window(page);
    HeardTexts heard;
    click(window, u"Увеличить количество"_s);
    EXPECT_TRUE(heard.hears(u"Позиция 2: 2 шт"_s));
    width->setError(u"От 300 до 3000 мм"_s);
    EXPECT_TRUE(heard.hears(u"Ширина: От 300 до 3000 мм"_s));
    search->tellFound(40); // nobody has searched
    type(window, u"Поиск"_s, u"142\n"_s);
    EXPECT_TRUE(heard.hears(u"Найдено: 12, есть ещё"_s));
    quantity->set(7); // by a colleague
    EXPECT_TRUE(heard.texts.isEmpty());
}

TEST(Spoken, aControlSaysItsValueAndWhoseItIs)
{
    auto* row = new Card({.isClickable = true});
    row->setAccessibleName(u"Заказ ФП-14204"_s);
    auto* menu = new MenuButton;
    rowIn(row)->addWidget(menu);
    const TestWindow window(row);
    menu->setFocus();
    EXPECT_EQ(menu->accessibleDescription(), u"Заказ ФП-14204"_s);
    row->setAccessibleName(u"Заказ ФП-14205"_s); // the row shows another one
    row->setFocus();
    menu->setFocus();
    EXPECT_EQ(menu->accessibleDescription(), u"Заказ ФП-14205"_s);

    DropdownPicker system({.label = u"Система фурнитуры"_s});
    system.setChoices({{u"a"_s, u"ACCADO"_s}});
    system.setCurrent(u"a"_s);
    EXPECT_EQ(system.accessibleName(), u"Система фурнитуры, ACCADO"_s);

    const PopupListView list({{.text = u"Замер"_s}, {.text = u"КП"_s, .isCurrent = true}}, {});
    EXPECT_EQ(list.model()->index(1, 0).data(Qt::AccessibleTextRole).toString(), u"КП, выбрано"_s);
}

} // namespace spoken_test
