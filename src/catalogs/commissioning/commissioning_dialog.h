#pragma once

#include "catalogs/commissioning/commissioning_state.h"
#include "ui/dialogs/dialog.h"
#include "ui/services.h"

class LoadView;
class OnboardingWizard;
class PriceListPanel;

// Leads through what a production has to decide about a hardware system, section by section. The last one saves it all.
// It answers as `showCommissioningDialog` does.
class CommissioningDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    CommissioningDialog(const Services& services, const QString& productionId, const QJsonObject& entry);

    bool hasUnsavedWork() const override;
    bool isAllBeingSaved() const override { return state_.isWriting(); } // a price list carries no choices
    void cancel() override;

private:
    void refresh();
    Task<> save();

    ScreenNotices notices_{*this};
    CommissioningState state_;
    PriceListPanel* priceList_;
    OnboardingWizard* wizard_;
    LoadView* view_;
    Button *back_, *next_;
    Button* save_; // in the place of `next_`: a double click on that must not save what nobody has seen
};

// Takes the hardware system of a production's entry into service. True when the server has something new of it: whoever
// opened it reads the entries and their statuses again.
Task<bool> showCommissioningDialog(QWidget& opener, Services services, QString productionId, QJsonObject entry);
