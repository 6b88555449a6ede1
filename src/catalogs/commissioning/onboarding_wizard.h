#pragma once

#include "catalogs/commissioning/commissioning_state.h"

#include <QWidget>

class PriceListPanel;
class QStackedWidget;
class ScrollPage;
class SectionMenu;

// The sections of a commissioning, one of them open, and the menu that leads to them.
class OnboardingWizard : public QWidget {
    Q_OBJECT

public:
    OnboardingWizard(CommissioningState& state, PriceListPanel* priceList, QWidget* parent = nullptr);

    void refresh(); // whenever the state has changed
    void step(int by);
    bool isFirst() const { return place_ == 0; }
    bool isLast() const { return place_ == state_.sections().size() - 1; }
    QString description() const { return state_.sections().value(place_).description; }

signals:
    void opened(); // another section

private:
    struct Page {
        ScrollPage* page;
        std::function<void(const OnboardingSection&)> refresh;
    };
    void open(const QString& key);
    void refreshMenu();
    Page build(const QString& key);

    CommissioningState& state_;
    PriceListPanel* priceList_;
    QString openKey_ = CommissioningState::priceListKey;
    qsizetype place_ = 0; // of the open one
    SectionMenu* menu_;
    QStackedWidget* pages_;
    QHash<QString, Page> made_; // when they were opened first
};
