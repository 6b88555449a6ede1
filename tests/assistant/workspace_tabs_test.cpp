#include "assistant/workspace_tabs.h"

#include <gtest/gtest.h>

namespace workspace_tabs_test {

using namespace Qt::StringLiterals;

struct PlainTab : AiWorkspaceTab {
    using AiWorkspaceTab::AiWorkspaceTab;
    QString title() const override { return id(); }
};

struct WorkspaceTabsTest : testing::Test {
    AiWorkspaceTabs tabs;

    bool add(const QString& id) { return tabs.addWorkspaceTab(std::make_unique<PlainTab>(id)); }
};

TEST_F(WorkspaceTabsTest, thereAreEightAtMostAndEachOnce)
{
    for (int number = 1; number <= 7; ++number)
        EXPECT_TRUE(add(QString::number(number)));
    EXPECT_FALSE(add(u"3"_s));
    EXPECT_TRUE(add(u"8"_s));
    EXPECT_FALSE(add(u"9"_s));
    EXPECT_EQ(tabs.activeTabId(), u"8"_s);
    EXPECT_EQ(tabs.workspaceTabsSnapshot().size(), 8);
}

TEST_F(WorkspaceTabsTest, theNeighbourOfAClosedTabComesToTheFront)
{
    for (const QString& id : {u"a"_s, u"b"_s, u"c"_s})
        add(id);
    tabs.removeWorkspaceTab(u"c"_s);
    EXPECT_EQ(tabs.activeTabId(), u"b"_s);
    tabs.activateTab(u"a"_s);
    tabs.removeWorkspaceTab(u"a"_s);
    EXPECT_EQ(tabs.activeTabId(), u"b"_s);
    EXPECT_FALSE(tabs.removeWorkspaceTab(u"a"_s));
    tabs.removeWorkspaceTab(u"b"_s);
    EXPECT_FALSE(tabs.activeWorkspaceTab());
}

TEST_F(WorkspaceTabsTest, whatATabAskedForIsPointlessOnceItIsClosed)
{
    add(u"a"_s);
    const AiWorkspaceTab* first = tabs.activeWorkspaceTab();
    const int asked = first->generation();
    add(u"b"_s);
    EXPECT_FALSE(first->isInFront());
    EXPECT_TRUE(first->isCurrent(asked));
    tabs.removeWorkspaceTab(u"a"_s);
    EXPECT_FALSE(first->isCurrent(asked));
}

TEST_F(WorkspaceTabsTest, aTabOpensBehindTheOneWhereTheMemberIs)
{
    tabs.addWorkspaceTab(std::make_unique<PlainTab>(u"a"_s), false);
    EXPECT_EQ(tabs.activeTabId(), u"a"_s) << "There is nobody to be called away";
    tabs.addWorkspaceTab(std::make_unique<PlainTab>(u"b"_s), false);
    EXPECT_EQ(tabs.activeTabId(), u"a"_s);
}

} // namespace workspace_tabs_test
