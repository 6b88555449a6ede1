#include "app/running_programs.h"

#include <gtest/gtest.h>
#include <QTemporaryDir>

namespace running_programs_test {

using namespace Qt::StringLiterals;

TEST(RunningPrograms, onlyAnotherWindowOfTheSameSessionSharesIt)
{
    const QTemporaryDir folder;
    RunningPrograms mine(folder.path());
    mine.setSession(u"anna-1"_s);
    EXPECT_FALSE(mine.hasOthers() || mine.hasOthersOfSession());
    RunningPrograms other(folder.path());
    other.setSession(u"anna-2"_s);
    EXPECT_TRUE(mine.hasOthers());
    EXPECT_FALSE(mine.hasOthersOfSession());
    other.setSession(u"anna-1"_s);
    EXPECT_TRUE(mine.hasOthersOfSession());
}

} // namespace running_programs_test
