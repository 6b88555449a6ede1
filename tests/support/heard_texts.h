#pragma once

#include "tests/support/wait_for.h"
#include "ui/platform/announce.h"

#include <QStringList>

#include <gtest/gtest.h>

// What a screen reader is told to say, in place of the system's.
//
//     HeardTexts heard;
//     click(window, u"Сохранить"_s);
//     EXPECT_TRUE(heard.hears(u"Заказ сохранён"_s));
class HeardTexts {
public:
    HeardTexts() : before_(std::exchange(voice, [this](const QString& text) { texts << text; })) { }
    ~HeardTexts() { voice = before_; }
    HeardTexts(const HeardTexts&) = delete;
    HeardTexts& operator=(const HeardTexts&) = delete;

    QStringList texts;

    // Waits for it, and forgets what was heard up to there.
    testing::AssertionResult hears(const QString& part)
    {
        if (!waitFor([&] { return texts.join(u'\n').contains(part); }, std::chrono::seconds(5)))
            return testing::AssertionFailure()
                << '"' << part.toStdString() << "\" is not heard, but: " << texts.join(u" | ").toStdString();
        texts.clear();
        return testing::AssertionSuccess();
    }

private:
    std::function<void(const QString&)> before_;
};
