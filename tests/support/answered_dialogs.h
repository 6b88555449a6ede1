#pragma once

#include "ui/dialogs/notices.h"

#include <QQueue>
#include <QStringList>

#include <any>

// Answers a state's questions from a list, in turn, and keeps what it asked and told. Without an answer left a question
// counts as closed.
class AnsweredDialogs : public Dialogs, public Notices {
public:
    QQueue<std::any> answers; // bool, QString or int
    QStringList asked; // titles
    QStringList told;

    using Notices::tell;
    void tell(const QString& message, const TopToastOptions& /*options*/) override { told << message; }

    Task<bool> confirm(Confirmation question) override { co_return next<bool>(question.title).value_or(false); }
    Task<std::optional<QString>> prompt(Prompt question) override
    {
        std::optional<QString> text = next<QString>(question.title);
        while (text && question.sending.send && !co_await question.sending.send(*text))
            text = next<QString>(question.title);
        co_return text;
    }
    Task<std::optional<int>> choose(ChoiceQuestion question) override { co_return next<int>(question.title); }

private:
    template <typename Value> std::optional<Value> next(const QString& title)
    {
        asked << title;
        return answers.isEmpty() ? std::nullopt : std::optional(std::any_cast<Value>(answers.dequeue()));
    }
};
