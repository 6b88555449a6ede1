/*
 * Lets the user pick a filling type or add one by name, and closes with the type's record either
 * way. The types are sorted once in the constructor and shown as clickable rows. A new type goes
 * through the create_ function given by the caller, so the dialog itself knows nothing of how it
 * is stored.
 */
#include "catalogs/fillings/filling_type_dialog.h"

#include "core/busy.h"
#include "core/json.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/toast.h"
#include "ui/display/divider.h"
#include "ui/display/elided_label.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/lists/list_row.h"

using namespace Qt::StringLiterals;

// In the order in which they are offered; every other type comes after them.
static const QList<std::pair<QString, QString>> iconsOfTypes{
    {u"glass_unit"_s, u"grid_view"_s}, {u"single_glass"_s, u"crop_square"_s}, {u"sandwich_panel"_s, u"view_stream"_s}};

// Gives the index in iconsOfTypes, or the list's size for a code that is not there. With three
// entries every other type gets 3, so check the result against the size before using it as an
// index.
static qsizetype placeOfType(const QJsonObject& type)
{
    const QString code = textOf(type, u"system_code");
    return std::ranges::find(iconsOfTypes, code, &std::pair<QString, QString>::first) - iconsOfTypes.begin();
}

// The place is compared first and the lower-cased name only on a tie: a sandwich panel, at place
// 2, comes before a type "Акрил" at place 3. Names are compared by character codes, not by the
// rules of a language.
bool compareFillingTypes(const QJsonObject& left, const QJsonObject& right)
{
    const auto key = [](const QJsonObject& type) {
        return std::pair(placeOfType(type), textOf(type, u"name").toLower());
    };
    return key(left) < key(right);
}

FillingTypeDialog::FillingTypeDialog(QList<QJsonObject> types, Create create)
    : DialogOf({.title = u"Выберите тип заполнения"_s, .width = 440}), create_(std::move(create)),
      name_(new TextField({.label = u"Свой тип заполнения"_s, .hint = u"Например, МДФ"_s})),
      add_(new IconButton({.icon = u"add"_s, .hint = u"Добавить тип"_s, .size = 32}))
{
    std::ranges::sort(types, compareFillingTypes);
    addTypes(types);
    body()->addWidget(new Divider);
    addOwnType();
    addCancelButton();
}

void FillingTypeDialog::addTypes(const QList<QJsonObject>& types)
{
    auto* rows = new KeyedRows({.gap = 0});
    const auto make = [this](const QJsonObject& type) {
        const qsizetype place = placeOfType(type);
        auto* row = new ListRow({.title = textOr(type.value("name"_L1), u"Заполнение"_s),
            .icon = place < iconsOfTypes.size() ? iconsOfTypes[place].second : u"category"_s});
        // The row keeps its own copy of the type, since the list belongs to the constructor and is
        // gone by the time of a click.
        connect(row, &ListRow::clicked, this, [this, type] { closeWith(type); });
        return row;
    };
    // The last function, which would update an existing row, is empty because the list is shown
    // just once.
    rows->show(rowsOf(
        types, [](const QJsonObject& type) { return textOf(type, u"id"); }, make, [](ListRow*, const QJsonObject&) {}));
    body()->addWidget(rows);
}

void FillingTypeDialog::addOwnType()
{
    name_->setTrailing(add_);
    body()->addWidget(name_);
    body()->addWidget(noteLabel(u"Типы разделяют заполнения в справочнике и в конструкторе."_s));
    // The button and the text field's submit lead to the same method, so its checks cover both.
    connect(add_, &IconButton::clicked, this, &FillingTypeDialog::createFillingTypeFromDialog);
    connect(name_, &TextField::submitted, this, &FillingTypeDialog::createFillingTypeFromDialog);
}

Task<> FillingTypeDialog::createFillingTypeFromDialog()
{
    const QString name = name_->text().trimmed();
    // The busy button doubles as the lock: a second submit while create_ is still running does
    // nothing, which prevents a duplicate type.
    if (name.isEmpty() || add_->isBusy())
        co_return;
    add_->setBusy(true);
    // The guard holds the code that clears the busy state, so neither the success path nor the
    // catch has to do it.
    const BusyGuard creating(this, [this] { add_->setBusy(false); });
    try {
        closeWith(co_await create_({{u"name"_s, name}}));
    } catch (const std::exception&) {
        showTopToast(*this, u"Не удалось создать тип заполнения"_s, {.type = TopToastType::error});
    }
}
