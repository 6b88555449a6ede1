#pragma once

#include "ui/dialogs/questions.h"
#include "ui/dialogs/toast.h"

// How a state tells and asks without knowing a widget. Its screen hands it the two below; a test hands it a list of
// answers (tests/support/answered_dialogs.h).

class Notices {
public:
    virtual ~Notices() = default;
    virtual void tell(const QString& message, const TopToastOptions& options) = 0;
    void tell(const QString& message, TopToastType type = TopToastType::info) { tell(message, {.type = type}); }
    virtual void tryAgain() { } // what was told to have failed is under way anew
};

class Dialogs {
public:
    virtual ~Dialogs() = default;
    virtual Task<bool> confirm(Confirmation question) = 0;
    virtual Task<std::optional<QString>> prompt(Prompt question) = 0;
    virtual Task<std::optional<int>> choose(ChoiceQuestion question) = 0;
};

// Over the window of the screen. The questions end with it.
class ScreenNotices : public Notices {
public:
    explicit ScreenNotices(QWidget& screen) : screen_(screen) { }
    using Notices::tell;
    void tell(const QString& message, const TopToastOptions& options) override
    {
        showTopToast(screen_, message, options);
    }
    void tryAgain() override { endFailuresOf(screen_); }

private:
    QWidget& screen_;
};

class ScreenDialogs : public Dialogs {
public:
    explicit ScreenDialogs(QWidget& screen) : screen_(screen) { }
    Task<bool> confirm(Confirmation question) override { return confirmDialog(screen_, std::move(question)); }
    Task<std::optional<QString>> prompt(Prompt question) override { return promptDialog(screen_, std::move(question)); }
    Task<std::optional<int>> choose(ChoiceQuestion question) override
    {
        return choiceDialog(screen_, std::move(question));
    }

private:
    QWidget& screen_;
};
