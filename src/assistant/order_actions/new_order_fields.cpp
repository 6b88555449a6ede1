#include "assistant/order_actions/new_order_fields.h"

#include "ui/controls/note_box.h"
#include "ui/controls/switch_row.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"

#include <QLineEdit>
#include <QValidator>

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// Takes only what belongs there, also out of a longer text that is pasted.
class KeptText : public QValidator {
public:
    KeptText(QString (*keep)(const QString&), QObject* parent) : QValidator(parent), keep_(keep) { }

    State validate(QString& input, int& cursor) const override
    {
        const qsizetype before = keep_(input.left(cursor)).size();
        input = keep_(input);
        cursor = int(std::min(before, input.size()));
        return Acceptable;
    }

private:
    QString (*keep_)(const QString&);
};

bool isDigit(QChar sign)
{
    return sign >= u'0' && sign <= u'9';
}

QString phoneSigns(const QString& typed)
{
    QString kept = typed;
    return kept.removeIf([](QChar sign) { return !isDigit(sign) && !u"+()- "_s.contains(sign); });
}

QString wholeNumberSigns(const QString& typed)
{
    qsizetype end = typed.startsWith(u'-') ? 1 : 0;
    while (end < typed.size() && isDigit(typed[end]))
        ++end;
    return typed.left(end);
}

void keepOnly(TextField* field, QString (*keep)(const QString&), Qt::InputMethodHint hint)
{
    auto* line = qobject_cast<QLineEdit*>(field->editor());
    line->setValidator(new KeptText(keep, line));
    line->setInputMethodHints(hint);
}

QString phoneProblem(const QString& phone)
{
    return std::ranges::count_if(phone, isDigit) < 5 ? u"Проверьте телефон"_s : QString();
}

QString floorProblem(const QString& typed)
{
    bool isNumber = false;
    const int floor = typed.trimmed().toInt(&isNumber);
    const bool isFine = typed.trimmed().isEmpty() || (isNumber && floor >= -10 && floor <= 300);
    return isFine ? QString() : u"Допустимо от −10 до 300"_s;
}

} // namespace

NewOrderFields::NewOrderFields(const NewOrderForm& form)
{
    build();
    const std::pair<TextField*, QString> texts[] = {{name_, form.name}, {phone_, form.phone}, {email_, form.email},
        {address_, form.address}, {floor_, form.floor}, {notes_, form.notes}};
    for (const auto& [field, text] : texts) {
        field->setText(text);
        connect(field, &TextField::changed, this, &NewOrderFields::changed);
    }
    elevator_->setChecked(form.hasElevator);
    installation_->setChecked(form.isInstallationRequired);
    for (const SwitchRow* one : {elevator_, installation_})
        connect(one, &SwitchRow::toggled, this, &NewOrderFields::changed);
}

void NewOrderFields::build()
{
    constexpr int leastForTwo = 520;
    name_ = setElementKey(
        new TextField({.label = u"ФИО клиента или название *"_s, .limit = 255}), u"ai-order-customer-name"_s);
    phone_ = setElementKey(new TextField({.label = u"Телефон *"_s, .hint = u"+7 900 000-00-00"_s, .limit = 20}),
        u"ai-order-customer-phone"_s);
    email_ = setElementKey(new TextField({.label = u"Email"_s, .limit = 255}), u"ai-order-customer-email"_s);
    address_ =
        setElementKey(new TextField({.label = u"Адрес заказа / монтажа"_s, .limit = 500}), u"ai-order-address"_s);
    floor_ = setElementKey(new TextField({.label = u"Этаж"_s, .limit = 4}), u"ai-order-floor"_s);
    notes_ = setElementKey(
        new TextField({.label = u"Примечание к заказу"_s, .limit = 4000, .leastLines = 2, .mostLines = 4}),
        u"ai-order-notes"_s);
    elevator_ = setElementKey(new SwitchRow({.text = u"Есть лифт"_s}), u"ai-order-has-elevator"_s);
    installation_ = setElementKey(new SwitchRow({.text = u"Требуется монтаж"_s}), u"ai-order-installation-required"_s);
    keepOnly(phone_, phoneSigns, Qt::ImhDialableCharactersOnly);
    keepOnly(floor_, wholeNumberSigns, Qt::ImhFormattedNumbersOnly);

    auto* column = columnIn(this, 12);
    column->addWidget(new NoteBox(
        {.text = u"Эти данные отправляются только в Rivton Core и не добавляются в историю AI Supervisor."_s}));
    column->addWidget(name_);
    auto* contacts = new QWidget;
    auto* pair =
        new EvenColumns(contacts, {.columns = [](int width) { return width < leastForTwo ? 1 : 2; }, .gap = 10});
    pair->addWidget(phone_);
    pair->addWidget(email_);
    column->addWidget(contacts);
    for (QWidget* row : {static_cast<QWidget*>(address_), static_cast<QWidget*>(floor_),
             static_cast<QWidget*>(elevator_), static_cast<QWidget*>(installation_), static_cast<QWidget*>(notes_)})
        column->addWidget(row);
}

NewOrderForm NewOrderFields::form() const
{
    return {.name = name_->text(),
        .phone = phone_->text(),
        .email = email_->text(),
        .address = address_->text(),
        .floor = floor_->text(),
        .notes = notes_->text(),
        .hasElevator = elevator_->isChecked(),
        .isInstallationRequired = installation_->isChecked()};
}

bool NewOrderFields::showWhatIsWrong()
{
    const QString email = email_->text().trimmed();
    return !showProblems({{name_, name_->text().trimmed().isEmpty() ? u"Укажите клиента"_s : QString()},
        {phone_, phoneProblem(phone_->text())},
        {email_, email.isEmpty() || email.contains(u'@') ? QString() : u"Проверьте email"_s},
        {floor_, floorProblem(floor_->text())}});
}
