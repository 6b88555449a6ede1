#include "orders/list/order_form_dialog.h"

#include "catalog_data/productions.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

// How a text of the form is typed.
static TextFieldOptions inputOf(const OrderFormField& field, const QString& nameHint)
{
    TextFieldOptions options{.label = field.label.toString() + (field.missing.isEmpty() ? QString() : u" *"_s)};
    if (field.value == &OrderForm::clientName) {
        options.icon = u"person"_s;
        options.hint = nameHint;
    } else if (field.value == &OrderForm::address) {
        options.icon = u"place"_s;
        options.hint = u"г. Калининград, ул. ..."_s;
    } else if (field.value == &OrderForm::clientPhone) {
        options.icon = u"phone"_s;
        options.hint = u"+7 900 000-00-00"_s;
    } else {
        options.icon = u"notes"_s;
        options.hint = u"Поле не обязательно для заполнения"_s;
        options.leastLines = 2;
        options.mostLines = 6;
    }
    return options;
}

static FieldLabels labelsOfForm()
{
    FieldLabels labels;
    for (const OrderFormField& field : orderFormFields)
        labels.insert(field.key.toString(), field.label.toString());
    return labels;
}

OrderFormDialog::OrderFormDialog(
    const Words& words, const OrderForm& values, Send send, std::function<QString(const OrderForm&)> colleaguesText)
    : SendingDialog({.title = words.title, .width = 448, .gap = 16, .closesOutside = false},
        {[this](OrderForm form) { return sendForm(form); }, std::move(colleaguesText)}),
      send_(std::move(send)), failureText_(words.failure)
{
    for (const OrderFormField& field : orderFormFields) {
        auto* input = new TextField(inputOf(field, words.nameHint));
        input->setText(values.*field.value);
        body()->addWidget(input);
        connect(input, &TextField::edited, input, [input] { input->setError({}); });
        inputs_ << input;
    }
    addCancelButton();
    Button* save = addButton({.text = words.submit, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &OrderFormDialog::save);
    inputs_.first()->editor()->setFocus();
}

bool OrderFormDialog::validate()
{
    TextField* wrong = nullptr;
    for (qsizetype i = 0; i < inputs_.size(); ++i) {
        const bool isMissing = inputs_[i]->text().trimmed().isEmpty();
        const QString error = isMissing ? orderFormFields[i].missing.toString() : QString();
        inputs_[i]->setError(error);
        if (!error.isEmpty() && !wrong)
            wrong = inputs_[i];
    }
    if (wrong)
        wrong->editor()->setFocus();
    return !wrong;
}

Task<> OrderFormDialog::save()
{
    if (!validate())
        co_return;
    problem_.clear();
    setError({});
    OrderForm form{.productionId = productionId_};
    for (qsizetype i = 0; i < inputs_.size(); ++i)
        form.*orderFormFields[i].value = inputs_[i]->text().trimmed();
    if (!co_await submit(form))
        setError(problem_);
}

Task<bool> OrderFormDialog::sendForm(OrderForm form)
{
    try {
        co_await namingFields(send_(std::move(form)), labelsOfForm());
        co_return true;
    } catch (const UnknownClientError&) {
        problem_ = u"Не удалось определить клиента заказа"_s;
    } catch (const ColleagueWasFaster&) { // his texts stand above the fields now
    } catch (const std::exception& failure) {
        noteRefusal(failure);
        problem_ = messageOf(failure, failureText_);
    }
    co_return false;
}

NewOrderDialog::NewOrderDialog(ApiClient& api, const std::shared_ptr<OrderInMaking>& made)
    : OrderFormDialog({.title = u"Новый заказ"_s,
                          .nameHint = u"Имя нового клиента"_s,
                          .submit = u"Создать"_s,
                          .failure = u"Ошибка при создании заказа"_s},
        {}, [&api, made](OrderForm form) {
            return made->attempt.emplace(createOrderWithClient(api, made, std::move(form)));
        })
{
    chooseProduction(api);
}

Task<> NewOrderDialog::chooseProduction(ApiClient& api)
{
    try {
        setProduction(pickDefaultProductionId(co_await fetchActiveProductions(api)));
    } catch (const std::exception&) { // the server chooses
    }
}

EditOrderDialog::EditOrderDialog(ApiClient& api, const QJsonObject& order)
    : EditOrderDialog(api, std::make_shared<OrderEditing>(OrderEditing{order}))
{
}

EditOrderDialog::EditOrderDialog(ApiClient& api, const std::shared_ptr<OrderEditing>& editing)
    : OrderFormDialog(
        {.title = u"Редактирование заказа"_s,
            .nameHint = {},
            .submit = u"Сохранить"_s,
            .failure = u"Ошибка при сохранении изменений"_s},
        OrderForm::of(editing->opened),
        [=, &api](OrderForm form) { return saveEditedOrder(api, editing, std::move(form)); },
        [=](const OrderForm&) { return editing->colleaguesText; })
{
}
