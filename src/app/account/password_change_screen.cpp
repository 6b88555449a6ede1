#include "app/account/password_change_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "ui/controls/button.h"
#include "ui/controls/icon_button.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/back_button.h"
#include "ui/pages/page_bar.h"

using namespace Qt::StringLiterals;

PasswordChangeScreen::PasswordChangeScreen(const Services& services, QWidget* parent)
    : AccountPage(460, parent), services_(services), bar_(new PageBar(u"Пароль"_s)), back_(new BackButton),
      signOut_(new Button({.text = u"Выйти"_s, .icon = u"logout"_s, .kind = ButtonKind::text})),
      heading_(new ElidedLabel({}, {.size = 20, .weight = Weight::bold, .lines = 0, .alignment = Qt::AlignHCenter})),
      explanation_(new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter}))
{
    page()->insertWidget(0, bar_);
    bar_->setLeading(back_);
    bar_->addAction(signOut_);
    QVBoxLayout* texts = addColumn(card(), 8);
    texts->addWidget(heading_);
    texts->addWidget(explanation_);
    buildForm();

    connect(back_, &IconButton::clicked, this, [this] { services_.navigation.leave(this); });
    connect(signOut_, &Button::clicked, this, [this] { services_.session.signOut(); });
    connect(&services_.session, &SessionController::changed, this, &PasswordChangeScreen::refresh);
    refresh();
}

void PasswordChangeScreen::buildForm()
{
    const auto field = [this](const QString& label, const QString& icon, const QString& key, bool hasEye = false) {
        auto* made = new TextField({.label = label, .icon = icon, .isSecret = true, .hasEye = hasEye});
        card()->addWidget(setElementKey(made, key));
        return made;
    };
    current_ = field(u"Текущий или временный пароль"_s, u"lock"_s, u"current-password-field"_s);
    next_ = field(u"Новый пароль"_s, u"key"_s, u"new-password-field"_s);
    repeated_ = field(u"Повторите новый пароль"_s, u"key"_s, u"confirm-password-field"_s, true);
    error_ = new ElidedLabel({}, {.color = &UiColors::error, .lines = 0, .alignment = Qt::AlignHCenter});
    save_ = new Button({.text = u"Сохранить пароль"_s, .kind = ButtonKind::filled, .height = 48, .isWide = true});
    cancel_ = new Button({.text = u"Отмена"_s, .kind = ButtonKind::text, .isWide = true});
    card()->addWidget(error_);
    card()->addWidget(setElementKey(save_, u"save-password-button"_s));
    card()->addWidget(cancel_);

    for (TextField* other : {current_, next_})
        connect(repeated_, &TextField::secretShown, other, &TextField::showSecret);
    connect(current_, &TextField::submitted, next_, qOverload<>(&QWidget::setFocus));
    connect(next_, &TextField::submitted, repeated_, qOverload<>(&QWidget::setFocus));
    connect(repeated_, &TextField::submitted, this, &PasswordChangeScreen::submitPasswordChange);
    connect(save_, &Button::clicked, this, &PasswordChangeScreen::submitPasswordChange);
    connect(cancel_, &Button::clicked, this, [this] { services_.navigation.leave(this); });
}

void PasswordChangeScreen::shown()
{
    refresh(); // only now it is known whether there is a way back
    current_->setFocus();
}

void PasswordChangeScreen::refresh()
{
    const bool isForced = mustChangePassword(services_.session.state());
    heading_->setText(isForced ? u"Измените временный пароль"_s : u"Изменить пароль"_s);
    explanation_->setText(isForced ? u"Доступ к Rivton откроется после установки вашего личного пароля."_s
                                   : u"После изменения остальные активные сессии будут завершены."_s);
    back_->setVisible(!isForced && services_.navigation.canPopRoute(this));
    signOut_->setVisible(isForced);
    signOut_->setEnabled(!services_.session.state().isLoading);
    for (TextField* field : {current_, next_, repeated_})
        field->setEnabled(!isSaving_);
    error_->setText(errorText_);
    error_->setVisible(!errorText_.isEmpty());
    save_->setBusy(isSaving_);
    cancel_->setVisible(!isForced);
    cancel_->setEnabled(!isSaving_);
}

bool PasswordChangeScreen::validate()
{
    current_->setError(current_->text().isEmpty() ? u"Введите текущий пароль"_s : QString());
    next_->setError(next_->text().size() < 8 ? u"Минимум 8 символов"_s : QString());
    repeated_->setError(repeated_->text() != next_->text() ? u"Пароли не совпадают"_s : QString());
    return current_->error().isEmpty() && next_->error().isEmpty() && repeated_->error().isEmpty();
}

Task<> PasswordChangeScreen::submitPasswordChange()
{
    if (isSaving_ || !validate())
        co_return;
    isSaving_ = true;
    errorText_.clear();
    refresh();
    const auto failure = co_await services_.session.changePassword(current_->text(), next_->text());
    isSaving_ = false;
    errorText_ = failure.value_or(QString());
    refresh();
    if (!failure)
        services_.navigation.leave(this);
}
