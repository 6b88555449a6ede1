#include "core/enum_text.h"

#include <gtest/gtest.h>

enum class SampleRole { owner, seniorManager };

namespace enum_text_test {

using namespace Qt::StringLiterals;

TEST(EnumText, namesTheTypeAndTheMember)
{
    EXPECT_EQ(enumText(SampleRole::owner), u"SampleRole.owner"_s);
    EXPECT_EQ(enumText(SampleRole::seniorManager), u"SampleRole.seniorManager"_s);
}

} // namespace enum_text_test
