#include "orders/list/order_form_dialog.h"

#include "catalog_data/productions.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

OrderFormDialog::OrderFormDialog(ApiClient& api, const Words& words, const OrderForm& values, Send send,
    std::function<QString(const OrderForm&)> colleaguesText)
    : SendingDialog({.title = words.title, .width = 448, .gap = 16, .closesOutside = false},
        {[this](OrderForm form) { return isSent(form); }, std::move(colleaguesText)}),
      send_(std::move(send)), failureText_(words.failure), productionId_(values.productionId),
      name_(new TextField({.label = u"Клиент *"_s, .hint = words.nameHint, .icon = u"person"_s})),
      address_(new TextField({.label = u"Адрес монтажа"_s, .hint = u"г. Калининград, ул. ..."_s, .icon = u"place"_s})),
      phone_(new TextField({.label = u"Мобильный телефон *"_s, .hint = u"+7 900 000-00-00"_s, .icon = u"phone"_s})),
      notes_(new TextField({.label = u"Примечания"_s,
          .hint = u"Поле не обязательно для заполнения"_s,
          .icon = u"notes"_s,
          .leastLines = 2,
          .mostLines = 6}))
{
    name_->setText(values.clientName);
    address_->setText(values.address);
    phone_->setText(values.clientPhone);
    notes_->setText(values.notes);
    for (TextField* field : {name_, address_, phone_, notes_}) {
        body()->addWidget(field);
        connect(field, &TextField::edited, field, [field] { field->setError({}); });
    }
    addCancelButton();
    Button* save = addButton({.text = words.submit, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &OrderFormDialog::save);
    name_->editor()->setFocus();
    chooseProduction(api);
}

Task<> OrderFormDialog::chooseProduction(ApiClient& api)
{
    try {
        productionId_ = pickDefaultProductionId(co_await fetchActiveProductions(api), productionId_);
    } catch (const std::exception&) {
        // The order keeps its production; a new one gets the server's.
    }
}

bool OrderFormDialog::validate()
{
    TextField* wrong = nullptr;
    const auto require = [&](TextField* field, const QString& message) {
        const bool isMissing = field->text().trimmed().isEmpty();
        field->setError(isMissing ? message : QString());
        if (isMissing && !wrong)
            wrong = field;
    };
    require(name_, u"Введите имя клиента"_s);
    require(phone_, u"Введите мобильный телефон"_s);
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
    co_await submit({.clientName = name_->text().trimmed(),
        .clientPhone = phone_->text().trimmed(),
        .address = address_->text().trimmed(),
        .notes = notes_->text().trimmed(),
        .productionId = productionId_});
    setError(problem_);
}

Task<bool> OrderFormDialog::isSent(OrderForm form)
{
    try {
        co_await send_(std::move(form));
        co_return true;
    } catch (const UnknownClientError&) {
        problem_ = u"Не удалось определить клиента заказа"_s;
    } catch (const std::exception& failure) {
        problem_ = messageOf(failure, failureText_);
    }
    co_return false;
}

NewOrderDialog::NewOrderDialog(ApiClient& api)
    : OrderFormDialog(api,
        {.title = u"Новый заказ"_s,
            .nameHint = u"Имя нового клиента"_s,
            .submit = u"Создать"_s,
            .failure = u"Ошибка при создании заказа"_s},
        {}, [&api, made = std::make_shared<OrderInMaking>()](OrderForm form) {
            return createOrderWithClient(api, made, std::move(form));
        })
{
}

EditOrderDialog::EditOrderDialog(ApiClient& api, const QJsonObject& order)
    : EditOrderDialog(api, OrderForm::of(order), std::make_shared<QJsonObject>(order))
{
}

EditOrderDialog::EditOrderDialog(ApiClient& api, const OrderForm& shown, const std::shared_ptr<QJsonObject>& latest)
    : OrderFormDialog(
        api,
        {.title = u"Редактирование заказа"_s,
            .nameHint = {},
            .submit = u"Сохранить"_s,
            .failure = u"Ошибка при сохранении изменений"_s},
        shown, [=, &api](OrderForm form) { return saveEditedOrder(api, latest, shown, std::move(form)); },
        [=](const OrderForm& typed) { return typed.replacedIn(*latest, shown); })
{
}
