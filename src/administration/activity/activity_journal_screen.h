#pragma once

#include "core/task.h"
#include "ui/navigation.h"
#include "ui/services.h"

class ActivityFeed;
class PageBar;

// The whole journal: one's own actions, and for those who may the company's.
class ActivityJournalScreen : public Page {
    Q_OBJECT

public:
    explicit ActivityJournalScreen(const Services& services, QWidget* parent = nullptr);
    void seenAgain() override;

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();
    Task<> loadMemberChoices();

    Services services_;
    PageBar* bar_;
    QWidget* problem_; // the colleagues could not be loaded
    ActivityFeed* feed_;
    bool haveMembersFailed_ = false;
    std::optional<bool> isNarrow_;
};
