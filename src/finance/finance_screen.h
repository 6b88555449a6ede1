#pragma once

#include "finance/finance_screen_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class BusyRing;
class ElidedLabel;
class NoteBox;
class QVBoxLayout;
class TabStrip;

// What everything costs: purchase prices with the price lists of suppliers, and the markups that new orders start with.
class FinanceScreen : public Page {
    Q_OBJECT

public:
    explicit FinanceScreen(const Services& services);

    void seenAgain() override { state_.readAgain(); }

private:
    void refresh();
    void showSection();

    ScreenNotices notices_{*this};
    FinanceScreenState state_;
    TabStrip* sectionTabs_;
    ElidedLabel* production_;
    BusyRing* ring_;
    NoteBox* error_;
    QVBoxLayout* content_;
    QMap<FinanceSection, QWidget*> sections_; // made when they are opened first
};
