#include "core/toolkit_error.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>
#include <QPushButton>

#include <stdexcept>

namespace client_application_test {

using namespace Qt::StringLiterals;

TEST(ClientApplication, anErrorInAClickIsReportedAndTheWindowGoesOn)
{
    int reports = 0;
    int clicks = 0;
    reportToolkitError = [&](const std::exception_ptr&) { ++reports; };
    auto* button = new QPushButton(u"Сломано"_s);
    const TestWindow window(button);
    QObject::connect(button, &QPushButton::clicked, [&] {
        if (++clicks == 1)
            throw std::runtime_error("broken");
    });
    click(window, u"Сломано"_s);
    click(window, u"Сломано"_s);
    EXPECT_EQ(reports, 1);
    EXPECT_EQ(clicks, 2);
    reportToolkitError = {};
}

} // namespace client_application_test
