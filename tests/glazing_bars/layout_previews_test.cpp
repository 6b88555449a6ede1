#include "glazing_bars/layout_previews.h"

#include "core/json.h"
#include "order_data/order_requests.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace layout_previews_test {

using namespace Qt::StringLiterals;

class LayoutPreviewsTest : public testing::Test {
protected:
    LayoutPreviewsTest() { LayoutPreviews::pause = std::chrono::milliseconds(10); }

    static LayoutRequest wish(int bars) { return {{{u"vertical_count"_s, bars}}}; }
    void answerTo(int bars) { service.answer("POST", path, 200, QJsonObject{{u"applied_count"_s, bars}}); }
    int answered() const { return previews.verified() ? previews.verified()->result.appliedCount.value_or(0) : 0; }
    qsizetype requests() const { return service.requests("POST", path).size(); }

    const QString path = orderPath(u"7"_s, u"/decorative-bars/preview"_s);
    DemoService service;
    SignedInClient api{service};
    LayoutPreviews previews{api, u"7"_s, [this](const LayoutResult&) { return adopted; }};
    LayoutRequest adopted;
};

TEST_F(LayoutPreviewsTest, quickChangesAreAskedOnceAndTheAnswerIsKept)
{
    answerTo(3);
    adopted = wish(3);
    for (const int bars : {1, 2, 3})
        previews.scheduleLayoutPreview(wish(bars));
    ASSERT_TRUE(waitFor([&] { return answered() == 3 && !previews.isPending(); }));
    previews.scheduleLayoutPreview(wish(4));
    previews.scheduleLayoutPreview(wish(3)); // taken back
    EXPECT_FALSE(previews.isPending());
    EXPECT_TRUE(finished(previews.requestLayoutPreview(wish(3))));
    EXPECT_EQ(requests(), 1);
    answerTo(5);
    EXPECT_TRUE(finished(previews.requestLayoutPreview(wish(3), true)));
    EXPECT_EQ(answered(), 5);
}

TEST_F(LayoutPreviewsTest, aLateAnswerToAnOlderWishIsDropped)
{
    answerTo(1);
    const Task<bool> first = previews.requestLayoutPreview(wish(1));
    previews.scheduleLayoutPreview(wish(2));
    answerTo(2);
    adopted = wish(2);
    ASSERT_TRUE(waitFor([&] { return previews.isVerified(wish(2)); }));
    EXPECT_EQ(answered(), 2);
}

TEST_F(LayoutPreviewsTest, aRefusalIsToldAndTheNextAttemptWorks)
{
    service.answer("POST", path, DemoReply::failure(422, u"Шпрос снят с производства"_s));
    EXPECT_FALSE(finished(previews.requestLayoutPreview(wish(1))));
    EXPECT_EQ(previews.errorText(), u"Шпрос снят с производства"_s);
    service.answer("POST", path, 200, QJsonArray());
    EXPECT_FALSE(finished(previews.requestLayoutPreview(wish(1)))); // no layout at all
    EXPECT_FALSE(previews.errorText().isEmpty());
    answerTo(1);
    adopted = wish(1);
    EXPECT_TRUE(finished(previews.requestLayoutPreview(wish(1))));
    EXPECT_EQ(previews.errorText(), QString());
}

} // namespace layout_previews_test
