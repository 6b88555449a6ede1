#include "app/account/invitation_screen.h"

#include "api/session_controller.h"
#include "app/account/member_texts.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

namespace {

QString problemOf(const std::exception& failure)
{
    const auto* answer = dynamic_cast<const ApiException*>(&failure);
    if (!answer)
        return u"Не удалось проверить приглашение. Проверьте соединение и повторите."_s;
    if (answer->statusCode == 422)
        return u"В ссылке отсутствует код приглашения. Скопируйте её полностью вместе с частью после #token=."_s;
    if (answer->statusCode == 429)
        return u"Слишком много попыток. Подождите минуту и попробуйте снова."_s;
    return u"Приглашение истекло, было отозвано или уже использовано."_s;
}

StatePanelOptions outcomeOf(const QString& status, bool isActivated)
{
    if (isActivated)
        return {.icon = u"check_circle"_s,
            .title = u"Доступ активирован"_s,
            .text = u"Теперь войдите в Rivton со своим паролем."_s,
            .buttonText = u"Ко входу"_s,
            .isMainButton = true};
    const QString text = status == "accepted"_L1 ? u"Это приглашение уже использовано."_s
        : status == "expired"_L1                 ? u"Срок действия приглашения истёк."_s
        : status == "revoked"_L1 || status == "cancelled"_L1 ? u"Приглашение было отозвано."_s
                                                             : u"Приглашение нельзя использовать."_s;
    return {.icon = u"info"_s,
        .title = u"Приглашение неактивно"_s,
        .text = text,
        .buttonText = u"Ко входу"_s,
        .isMainButton = true};
}

} // namespace

QString invitationTokenFromFragment(const QString& fragment)
{
    const QString form = QString(fragment).replace(u'+', u"%20"_s); // the server writes a blank as form data do
    return QUrlQuery(form).queryItemValue(u"token"_s, QUrl::FullyDecoded).trimmed();
}

InvitationScreen::InvitationScreen(const Services& services, QString token, QWidget* parent)
    : AccountPage(520, parent), services_(services), token_(std::move(token)), view_(new LoadView(buildForm())),
      outcome_(new StatePanel), toSignIn_(new Button({.text = u"Ко входу"_s, .kind = ButtonKind::text}))
{
    card()->addWidget(view_);
    card()->addWidget(outcome_);
    card()->addWidget(toSignIn_, 0, Qt::AlignHCenter);
    view_->setErrorLook(
        {.icon = u"link_off"_s, .title = u"Ссылка недоступна"_s, .buttonText = u"Повторить"_s, .isMainButton = true});

    connect(view_, &LoadView::retried, this, &InvitationScreen::loadPreview);
    const auto goToSignIn = [this] { services_.navigation.goTo(u"/login"_s); };
    connect(toSignIn_, &Button::clicked, this, goToSignIn);
    connect(outcome_, &StatePanel::pressed, this, goToSignIn);
    connect(&services_.session, &SessionController::changed, this, &InvitationScreen::refresh);
    connectForm();
    loadPreview();
}

QWidget* InvitationScreen::buildForm()
{
    auto* form = new QWidget;
    QVBoxLayout* column = columnIn(form, 16);
    heading_ = new ElidedLabel({}, {.size = 20, .weight = Weight::bold, .lines = 0, .alignment = Qt::AlignHCenter});
    subtitle_ = new ElidedLabel({}, {.color = &UiColors::secondaryText, .lines = 0, .alignment = Qt::AlignHCenter});
    note_ = new NoteBox;
    signOut_ = new Button({.text = u"Выйти и продолжить"_s, .icon = u"logout"_s, .isWide = true});
    back_ = new Button({.text = u"Вернуться в Rivton"_s, .kind = ButtonKind::text, .isWide = true});
    QVBoxLayout* texts = addColumn(column, 8);
    texts->addWidget(heading_);
    texts->addWidget(subtitle_);
    column->addWidget(note_);
    column->addWidget(signOut_);
    column->addWidget(back_);

    fields_ = new QWidget;
    column->addWidget(fields_);
    QVBoxLayout* fields = columnIn(fields_, 16);
    fullName_ = setElementKey(new TextField({.label = u"ФИО"_s}), u"invitation-full-name"_s);
    phone_ = new TextField({.label = u"Телефон"_s});
    password_ = setElementKey(new TextField({.label = u"Новый пароль"_s, .isSecret = true}), u"invitation-password"_s);
    repeated_ = setElementKey(new TextField({.label = u"Повторите пароль"_s, .isSecret = true, .hasEye = false}),
        u"invitation-password-confirmation"_s);
    message_ = new ElidedLabel({}, {.color = &UiColors::error, .lines = 0, .alignment = Qt::AlignHCenter});
    activate_ = setElementKey(
        new Button({.text = u"Активировать доступ"_s, .kind = ButtonKind::filled, .height = 48, .isWide = true}),
        u"activate-invitation-button"_s);
    for (QWidget* part : std::initializer_list<QWidget*>{fullName_, phone_, password_, repeated_, message_, activate_})
        fields->addWidget(part);
    return form;
}

void InvitationScreen::connectForm()
{
    connect(fullName_, &TextField::submitted, phone_, qOverload<>(&QWidget::setFocus));
    connect(phone_, &TextField::submitted, password_, qOverload<>(&QWidget::setFocus));
    connect(password_, &TextField::submitted, this, [this] {
        if (preview_ && preview_->existingUser)
            submitInvitation();
        else
            repeated_->setFocus();
    });
    connect(repeated_, &TextField::submitted, this, &InvitationScreen::submitInvitation);
    connect(password_, &TextField::secretShown, repeated_, &TextField::showSecret);
    connect(activate_, &Button::clicked, this, &InvitationScreen::submitInvitation);
    connect(signOut_, &Button::clicked, this, [this] { services_.session.signOut(); });
    connect(back_, &Button::clicked, this, [this] { services_.navigation.goHome(); });
}

Task<> InvitationScreen::loadPreview()
{
    const int load = load_.begin();
    refresh();
    std::optional<InvitationPreview> loaded;
    QString problem;
    try {
        loaded = co_await fetchInvitationPreview(services_.api, token_);
    } catch (const std::exception& failure) {
        problem = problemOf(failure);
    }
    if (!load_.end(load, problem))
        co_return;
    preview_ = loaded;
    if (loaded) {
        fullName_->setText(loaded->fullName);
        phone_->setText(loaded->phone);
    }
    refresh();
}

void InvitationScreen::refresh()
{
    const bool hadFields = fields_->isVisible();
    isSettled_ = isSettled_ || !services_.session.state().isLoading;
    const bool isOpen = preview_ && preview_->status == "pending"_L1 && !isActivated_;
    const bool isOver = preview_ && !load_.isRunning() && !isOpen;
    view_->setVisible(!isOver);
    view_->show(load_.isRunning() || !isSettled_, load_.error());
    outcome_->setVisible(isOver);
    if (isOver)
        outcome_->set(outcomeOf(preview_->status, isActivated_));
    toSignIn_->setVisible(!load_.isRunning() && !load_.error().isEmpty());
    if (!isOpen)
        return;

    const SessionState& session = services_.session.state();
    const QString role = preview_->role ? labelOf(*preview_->role) : QString();
    QStringList details{preview_->email, role};
    details.removeAll(QString());
    heading_->setText(u"Доступ в "_s + preview_->companyName);
    subtitle_->setText(details.join(u" · "_s));
    const bool isNew = !preview_->existingUser;
    note_->setVisible(session.isAuthenticated || !isNew);
    note_->set({.text = session.isAuthenticated
            ? u"Сейчас вы вошли как %1. Выйдите из этого аккаунта перед активацией."_s.arg(memberDisplayName(session))
            : u"Аккаунт уже существует. Для подключения к компании введите свой текущий пароль."_s});
    signOut_->setVisible(session.isAuthenticated);
    back_->setVisible(session.isAuthenticated);
    signOut_->setBusy(session.isAuthenticated && session.isLoading);
    fields_->setVisible(!session.isAuthenticated);
    for (TextField* field : {fullName_, phone_, repeated_})
        field->setVisible(isNew);
    password_->setLabel(isNew ? u"Новый пароль"_s : u"Текущий пароль"_s);
    password_->setHint(isNew ? u"Минимум 8 символов"_s : QString());
    message_->setText(session.message);
    message_->setVisible(!session.message.isEmpty());
    activate_->setBusy(session.isLoading);
    if (!hadFields && fields_->isVisible())
        focusFirstGap();
}

void InvitationScreen::focusFirstGap()
{
    for (TextField* field : {fullName_, phone_, password_})
        if (field->isVisible() && field->text().isEmpty())
            return field->setFocus();
}

bool InvitationScreen::validate()
{
    const bool isNew = !preview_->existingUser;
    fullName_->setError(isNew && fullName_->text().trimmed().isEmpty() ? u"Укажите ФИО"_s : QString());
    password_->setError(password_->text().size() < 8 ? u"Введите не менее 8 символов"_s : QString());
    repeated_->setError(isNew && repeated_->text() != password_->text() ? u"Пароли не совпадают"_s : QString());
    return fullName_->error().isEmpty() && password_->error().isEmpty() && repeated_->error().isEmpty();
}

Task<> InvitationScreen::submitInvitation()
{
    if (services_.session.state().isLoading || !preview_ || !validate())
        co_return;
    const auto outcome = co_await services_.session.acceptInvitation(
        token_, fullName_->text().trimmed(), password_->text(), phone_->text().trimmed());
    isActivated_ = outcome == InvitationOutcome::accepted; // signed in: the new identity opens its own pages
    refresh();
}
