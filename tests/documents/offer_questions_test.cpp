#include "documents/offer_questions.h"

#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace offer_questions_test {

using namespace Qt::StringLiterals;

TEST(OfferQuestions, aLongTextOfThePrintDialogStaysWhole)
{
    auto* page = new QWidget;
    const TestWindow window(page);
    const QString earlier = u"Условия оплаты. "_s + QString(15000, u'я');
    QString issued;
    askOfferFooterText(*page, earlier, [&issued](QString text) {
        issued = text;
        return []() -> Task<bool> { co_return true; }();
    });
    click(window, u"Продолжить"_s);
    EXPECT_TRUE(waitFor([&] { return issued == earlier; }));
}

} // namespace offer_questions_test
