#include "core/answer.h"
#include "core/state.h"
#include "tests/support/finished.h"

#include <gtest/gtest.h>
#include <QCoreApplication>
#include <QtConcurrentRun>
#include <QTest>
#include <QThread>

namespace task_test {

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

namespace {

class Screen : public QObject {
public:
    Task<> wait(QFuture<std::optional<int>> answer, int& seen)
    {
        const auto value = co_await answer;
        seen = value.value_or(-1);
    }
};

Task<int> failing(std::shared_ptr<Answer<int>> answer)
{
    co_await answer->future();
    throw std::runtime_error("no");
}

Task<int> doubled(std::shared_ptr<Answer<int>> answer)
{
    co_return 2 * (co_await answer->future()).value_or(0);
}

} // namespace

TEST(Task, aScreenThatHasGoneIsNotContinued)
{
    Answer<int> answer;
    int seen = 0;
    auto screen = std::make_unique<Screen>();
    screen->wait(answer.future(), seen);
    screen.reset();
    answer.give(5);
    QTest::qWait(10);
    EXPECT_EQ(seen, 0);
}

TEST(Task, anAnswerThatGoesWithoutAWordIsNothing)
{
    Screen screen;
    int seen = 0;
    {
        Answer<int> answer;
        screen.wait(answer.future(), seen);
    }
    EXPECT_EQ(seen, 0) << "the opener never goes on inside a destructor";
    EXPECT_TRUE(QTest::qWaitFor([&] { return seen == -1; }));
}

TEST(Task, everyWaiterGetsTheValue)
{
    const auto answer = std::make_shared<Answer<int>>();
    const Task<int> task = doubled(answer);
    int sum = 0;
    const auto add = [](Task<int> one, int* to) -> Task<> { *to += co_await one; };
    add(task, &sum);
    add(task, &sum);
    answer->give(4);
    EXPECT_TRUE(QTest::qWaitFor([&] { return sum == 16; }));
}

// As when a large answer is read.
TEST(Task, workOnAnotherThreadEndsInThisOne)
{
    const auto end = [](QFuture<int> work) -> Task<QString> {
        QString how;
        try {
            how = QString::number(co_await work);
        } catch (const std::runtime_error& failure) {
            how = QString::fromUtf8(failure.what());
        }
        co_return QThread::currentThread() == qApp->thread() ? how : u"on the other"_s;
    };
    const auto late = [](bool fails) {
        QThread::msleep(10);
        return fails ? throw std::runtime_error("no") : 5;
    };
    EXPECT_EQ(finished(end(QtConcurrent::run(late, false))), u"5"_s);
    EXPECT_EQ(finished(end(QtConcurrent::run(late, true))), u"no"_s);
}

TEST(Task, reportsWhatNobodyCaught)
{
    int reports = 0;
    onUnhandledError = [&](std::exception_ptr) { ++reports; };
    const auto answer = std::make_shared<Answer<int>>();
    failing(answer);
    answer->give(1);
    EXPECT_TRUE(QTest::qWaitFor([&] { return reports == 1; }));
    onUnhandledError = {};
}

TEST(Task, severalTasksAreWaitedForAtOnce)
{
    int reports = 0;
    onUnhandledError = [&](std::exception_ptr) { ++reports; };
    for (const bool isList : {true, false}) {
        const auto first = std::make_shared<Answer<int>>(), second = std::make_shared<Answer<int>>();
        const Task<> all =
            isList ? allEnded(QList{failing(first), failing(second)}) : allEnded(failing(first), failing(second));
        second->give(1);
        QTest::qWait(10);
        EXPECT_FALSE(all.isReady());
        first->give(1);
        EXPECT_TRUE(QTest::qWaitFor([&] { return all.isReady(); }));
        EXPECT_EQ(reports, 0) << isList;
    }
    onUnhandledError = {};
}

TEST(Task, aLimitEndsTheWaitButNotTheWork)
{
    const auto answer = std::make_shared<Answer<int>>();
    const Task<int> work = doubled(answer);
    bool isLate = false;
    [](Task<int> slow, bool* late) -> Task<> { *late = !(co_await within(5ms, slow)).has_value(); }(work, &isLate);
    EXPECT_TRUE(QTest::qWaitFor([&] { return isLate; }));
    answer->give(3);
    EXPECT_TRUE(QTest::qWaitFor([&] { return work.isReady(); }));
}

} // namespace task_test
