/*
 * Asks the demo service for sample installations through the request functions and checks the
 * parsed records member by member, so that a value which fell back to its default fails a test.
 * One test only reads; the other sends the lines it has read back to the service and compares what
 * returns. Both use a client that is signed in to the fixture's own service.
 */
#include "installations/records/installation_requests.h"
#include "installations/records/planning_requests.h"

#include "demo/installations/installations.h"
#include "tests/support/signed_in_client.h"

#include <gtest/gtest.h>

namespace answers_of_the_demo_test {

using namespace Qt::StringLiterals;

// Readers fall back to a default without a word when a member has another name than they expect. The screens are built
// on these answers, so none of them may be read in part.
class AnswersOfTheDemo : public testing::Test {
protected:
    InstallationRecord read(SampleInstallation sample)
    {
        return finished(fetchInstallation(api, sampleInstallationId(sample)));
    }

    // Stands before api, which is built on it and has to be gone first.
    DemoService service;
    SignedInClient api{service};
};

TEST_F(AnswersOfTheDemo, areReadWhole)
{
    const InstallationRecord record = read(SampleInstallation::acrossMonths);
    const InstallationSummary& one = record.summary;
    EXPECT_TRUE(one.orderRevision);
    EXPECT_TRUE(one.orderNumber.startsWith(u"ФП-"_s));
    EXPECT_FALSE(one.productionId.isEmpty() || one.clientPhone.isEmpty() || one.assigneeName.isEmpty());
    // A default need not be empty, so name and address are held against a freshly made summary;
    // isEmpty alone would let a placeholder through.
    EXPECT_NE(one.clientName, InstallationSummary().clientName);
    EXPECT_NE(one.address, InstallationSummary().address);
    EXPECT_EQ(one.schedule.startDate.addDays(2), one.schedule.endDate);
    EXPECT_EQ(one.schedule.startTime + u'–' + one.schedule.endTime, u"09:00–18:00");
    EXPECT_GT(one.totalSale, one.totalCost);
    EXPECT_GT(one.totalCost, 0);
    // Fatal, because first() and last() below must not be called on an empty list.
    ASSERT_FALSE(record.lines.isEmpty() || record.events.isEmpty());
    EXPECT_EQ(record.events.first().label, u"Монтаж создан");
    EXPECT_TRUE(record.events.first().time);
    EXPECT_EQ(record.lines.last().kind, InstallationLineKind::material);
    for (const InstallationLine& line : record.lines) {
        EXPECT_FALSE(line.id.isEmpty() || line.catalogItemId.isEmpty());
        EXPECT_NE(line.name, InstallationLine().name);
        EXPECT_TRUE(line.unitSalePrice && line.unitCostPrice && line.saleAmount && line.costAmount);
    }

    EXPECT_EQ(read(SampleInstallation::overlap).summary.conflictWarningCount, 1);
    EXPECT_EQ(read(SampleInstallation::missingPrice).summary.unpricedLineCount, 1);
    EXPECT_FALSE(read(SampleInstallation::missingPrice).summary.isPricingComplete);
    EXPECT_EQ(read(SampleInstallation::longName).summary.clientName.size(), 80);
    EXPECT_TRUE(read(SampleInstallation::withoutInstaller).summary.schedule.assignee.id.isEmpty());
    // The schedule still refers to him, but he must be missing among those who can be assigned
    // now.
    const AssigneeRef gone = read(SampleInstallation::installerLeft).summary.schedule.assignee;
    for (const InstallationAssignee& installer : finished(fetchInstallationAssignees(api))) {
        EXPECT_NE(installer.ref(), gone);
        EXPECT_NE(installer.name, InstallationAssignee().name);
    }
}

TEST_F(AnswersOfTheDemo, keepWhatTheCardSendsBackUnchanged)
{
    const InstallationRecord before = read(SampleInstallation::missingPrice);
    const Guard order{before.summary.orderId, before.summary.orderRevision};
    const auto after = finished(replaceInstallationLines(api, before.summary.id, order, before.lines));
    // Whole lines are compared, so a member that is read but gets lost on the way back shows up as
    // a difference.
    EXPECT_EQ(after.lines, before.lines);
    EXPECT_EQ(after.summary.totalSale, before.summary.totalSale);
}

} // namespace answers_of_the_demo_test
