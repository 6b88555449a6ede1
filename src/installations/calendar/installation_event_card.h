#pragma once

#include "installations/records/installation_record.h"
#include "ui/pressable.h"

class CardInfoRow;
class ElidedLabel;
class IconButton;
class MoneyFigure;
class StatusChip;

struct InstallationEventCardOptions {
    bool showsDate = false; // else the hours only
    bool showsMoney = false;
};

// One installation in the calendar and in the list: when, where, who, and what is still missing. A press opens it.
class InstallationEventCard : public Pressable {
    Q_OBJECT

public:
    explicit InstallationEventCard(InstallationEventCardOptions options = {});

    void refresh(const InstallationSummary& installation, bool mayManage, QDate day = {}); // whose hours it shows

signals:
    void openWanted(const InstallationSummary& installation);
    void rescheduleWanted(const InstallationSummary& installation);

protected:
    void changeEvent(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QWidget* buildHead();
    QWidget* buildPlace();
    QWidget* buildMoney();
    void showStates();

    InstallationSummary installation_;
    InstallationEventCardOptions options_;
    ElidedLabel *time_, *order_, *client_;
    StatusChip *status_, *confirmation_;
    CardInfoRow *address_, *installer_;
    IconButton* reschedule_;
    MoneyFigure *price_ = nullptr, *costs_ = nullptr, *margin_ = nullptr;
    ElidedLabel* unpriced_ = nullptr; // what the figures lack
};
