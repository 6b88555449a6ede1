#include "core/enum_text.h"

#include <gtest/gtest.h>

using namespace Qt::StringLiterals;

enum class SampleRole { owner, seniorManager };

TEST(EnumText, namesTheTypeAndTheMember)
{
    EXPECT_EQ(enumText(SampleRole::owner), u"SampleRole.owner"_s);
    EXPECT_EQ(enumText(SampleRole::seniorManager), u"SampleRole.seniorManager"_s);
}
