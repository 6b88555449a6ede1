/*
 * Asks an operator for a reason, his password and an explicit tick before he enters a customer's
 * company. The tick enables the button, and submitRequest() checks the fields and closes the
 * dialog with a SupportSessionRequest. Nothing is sent from here: the request goes back to the
 * caller of showSupportSessionDialog().
 */
#include "administration/companies/support_session_dialog.h"

#include "ui/controls/check_row.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/focus/enter_leads_on.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

constexpr int besideTick = 32; // where the text of a check box begins

SupportSessionDialog::SupportSessionDialog(const CompanyRecord& company, const QString& reason)
    : DialogOf({.title = u"Открыть в сервисном режиме"_s, .width = 520, .closesOutside = false}),
      reason_(new TextField({.label = u"Причина входа"_s,
          .hint = u"Например: настройка справочников пилота"_s,
          .limit = 1000,
          .leastLines = 4,
          .mostLines = 8})),
      password_(new TextField(
          {.label = u"Текущий пароль"_s, .hint = u"Повторное подтверждение разработчика"_s, .isSecret = true})),
      confirmation_(new CheckRow({.text = u"Подтверждаю вход в выбранную компанию и понимаю, что действия будут "
                                          "записаны от моего имени."_s,
          .isMarkFirst = true}))
{
    setObjectName(u"service-session-dialog"_s);
    auto* missing = new ElidedLabel(u"Требуется явное подтверждение"_s, {.size = 12, .color = &UiColors::error});
    missing->setContentsMargins(besideTick, 0, 0, 0);
    QSizePolicy policy = missing->sizePolicy();
    policy.setRetainSizeWhenHidden(true); // the button below stays under the pointer
    missing->setSizePolicy(policy);
    body()->addWidget(new ElidedLabel(company.name, {.weight = Weight::bold, .lines = 0}));
    body()->addWidget(paragraphLabel(u"Будет создана отдельная сервисная сессия на 4 часа. Компания определяется "
                                     "сервером, а все действия сохраняются в журнале аудита."_s));
    body()->addWidget(setElementKey(reason_, u"service-session-reason-field"_s));
    body()->addWidget(setElementKey(password_, u"service-session-password-field"_s));
    QVBoxLayout* confirmation = addColumn(body(), 0);
    confirmation->addWidget(setElementKey(confirmation_, u"service-session-confirmation"_s));
    confirmation->addWidget(missing);
    addCancelButton();
    Button* open = addButton({.text = u"Открыть на 4 часа"_s, .icon = u"login"_s, .kind = ButtonKind::filled});
    // Starts disabled to match the unticked box, while the hint about the missing confirmation is
    // visible. The handler below then switches the two in opposite directions.
    setElementKey(open, u"submit-service-session-button"_s)->setEnabled(false);

    connect(confirmation_, &CheckRow::toggled, this, [open, missing](bool isConfirmed) {
        open->setEnabled(isConfirmed);
        missing->setVisible(!isConfirmed);
    });
    connect(open, &Button::clicked, this, &SupportSessionDialog::submitRequest);
    // Without the tick this can only point out problems in the fields, since submitRequest()
    // doesn't close then. With the tick, a call from here would come on top of the button's own.
    connect(password_, &TextField::submitted, this, [this] {
        if (!confirmation_->isChecked()) // else Enter presses the button
            submitRequest();
    });
    enterLeadsOn({reason_, password_});
    reason_->setText(reason);
    (reason.isEmpty() ? reason_ : password_)->setFocus();
}

void SupportSessionDialog::submitRequest()
{
    constexpr int leastLength = 10;
    // The reason is trimmed before it is measured, so "настройка" with a blank behind it counts 9
    // characters and is refused. The password stays untouched, because blanks may belong to it.
    const SupportSessionRequest request{.reason = reason_->text().trimmed(), .currentPassword = password_->text()};
    const bool isReason = request.reason.size() >= leastLength, isPassword = !request.currentPassword.isEmpty();
    // Both fields are passed at once, so both problems show together, and an empty text stands for
    // a field in order.
    const bool isWrong = showProblems({{reason_, isReason ? QString() : u"Укажите причину не короче 10 символов"_s},
        {password_, isPassword ? QString() : u"Введите текущий пароль"_s}});
    // The tick is tested after showProblems(), so that mistakes in the fields are shown even while
    // it is missing.
    if (!isWrong && confirmation_->isChecked())
        closeWith(request);
}

// company and reason come by value, so the coroutine owns them however long it lasts; opener is a
// reference and has to outlive the call.
Task<std::optional<SupportSessionRequest>> showSupportSessionDialog(
    QWidget& opener, CompanyRecord company, QString reason)
{
    co_return co_await openDialog(opener, new SupportSessionDialog(company, reason));
}
