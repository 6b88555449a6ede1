#include "app/account/sign_in_screen.h"

#include "api/access_rules.h"
#include "api/session_controller.h"
#include "app/account/logo.h"
#include "ui/controls/button.h"
#include "ui/controls/note_box.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"
#include "ui/layouts.h"
#include "ui/pages/scroll_page.h"
#include "ui/theme/theme.h"

#include <QPainter>
#include <QtConcurrentRun>

using namespace Qt::StringLiterals;

QString validateSignInEmail(const QString& email)
{
    return email.isEmpty() ? u"Введите email"_s : QString();
}
QString validateSignInPassword(const QString& password)
{
    return password.isEmpty() ? u"Введите пароль"_s : QString();
}

SignInScreen::SignInScreen(const Services& services, QWidget* parent)
    : Page(parent), services_(services),
      email_(setElementKey(new TextField({.label = u"Email"_s, .icon = u"mail"_s}), u"sign-in-email"_s)),
      password_(setElementKey(
          new TextField({.label = u"Пароль"_s, .icon = u"lock"_s, .isSecret = true}), u"sign-in-password"_s)),
      message_(new NoteBox), restore_(new Button({.text = u"Повторить"_s, .icon = u"refresh"_s, .isWide = true})),
      submit_(setElementKey(new Button({.text = u"Войти"_s, .kind = ButtonKind::filled, .height = 48, .isWide = true}),
          u"sign-in-button"_s))
{
    auto* page = new ScrollPage({.mostWidth = 400});
    columnIn(this)->addWidget(page);
    page->content()->addStretch(1);
    page->content()->addWidget(Logo::full(280), 0, Qt::AlignHCenter);
    page->content()->addSpacing(8);
    for (QWidget* row : std::initializer_list<QWidget*>{email_, password_, message_, restore_, submit_})
        page->content()->addWidget(row);
    page->content()->addStretch(1);

    connect(email_, &TextField::submitted, this, &SignInScreen::submitSignIn);
    connect(password_, &TextField::submitted, this, &SignInScreen::submitSignIn);
    connect(submit_, &Button::clicked, this, &SignInScreen::submitSignIn);
    connect(restore_, &Button::clicked, &services_.session, &SessionController::restoreSession);
    connect(&services_.session, &SessionController::changed, this, &SignInScreen::refresh);
    connect(&services_.theme, &ThemeController::changed, this, &SignInScreen::loadBackground);
    refresh();
}

void SignInScreen::shown()
{
    (email_->text().isEmpty() ? email_ : password_)->setFocus();
}

void SignInScreen::refresh()
{
    const SessionState& session = services_.session.state();
    message_->set({.text = session.message, .tone = session.isGoodNews ? NoteTone::success : NoteTone::error});
    message_->setVisible(!session.message.isEmpty());
    restore_->setVisible(session.canRestore);
    restore_->setBusy(session.isLoading);
    submit_->setBusy(session.isLoading);
}

void SignInScreen::submitSignIn()
{
    if (services_.session.state().isLoading)
        return;
    email_->setError(validateSignInEmail(email_->text()));
    password_->setError(validateSignInPassword(password_->text()));
    if (email_->error().isEmpty() && password_->error().isEmpty())
        services_.session.signIn(email_->text().trimmed(), password_->text()); // the new identity opens its own pages
}

// Reading the picture takes longer than all the rest of the first screen: the form does not wait for it.
Task<> SignInScreen::loadBackground()
{
    static const char* const names[]{"light", "warm", "cool", "corporate", "dark"};
    const int index = services_.theme.themeIndex();
    const QString asset = u":/assets/login/login_background_%1.png"_s.arg(QLatin1StringView(names[index]));
    const QImage picture =
        co_await QtConcurrent::run([asset] { return QImage(asset, "PNG").convertToFormat(QImage::Format_RGB32); });
    if (index != services_.theme.themeIndex())
        co_return;
    background_ = QPixmap::fromImage(picture);
    update();
}

void SignInScreen::paintEvent(QPaintEvent*)
{
    QPainter painter(this);
    if (background_.isNull()) {
        painter.fillRect(rect(), colorsOf(this).page);
        if (!std::exchange(isBackgroundWanted_, true)) // now the form is there, and nothing slows it down
            QMetaObject::invokeMethod(
                this, [this] { loadBackground(); }, Qt::QueuedConnection);
        return;
    }
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    const QSizeF covering = QSizeF(background_.size()).scaled(size(), Qt::KeepAspectRatioByExpanding);
    painter.drawPixmap(QRectF(QPointF(width() - covering.width(), height() - covering.height()) / 2, covering),
        background_, background_.rect());
    const bool isDark = colorsOf(this).isDark;
    painter.fillRect(rect(), isDark ? QColor(0, 0, 0, 46) : QColor(255, 255, 255, 31));
}
