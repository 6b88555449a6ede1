#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/services.h"
#include "ui/theme/colors.h"

class Button;
class QStackedWidget;
class SectionMenu;

// Takes a profile system into the work of a production. It answers true when anything was written, however it was
// closed: whoever opened it reads its list again.
class ProfileSystemProductionSettingsScreen : public DialogOf<bool>, public ColorSource {
    Q_OBJECT

public:
    // `entry` is what the production does with the system, as its list has it.
    ProfileSystemProductionSettingsScreen(
        const Services& services, const QString& productionId, const QJsonObject& entry);

    bool hasUnsavedWork() const override;
    bool isAllBeingSaved() const override { return state_.isWriting(); } // the doors go first, by themselves
    void cancel() override;
    const UiColors& colors() const override;

private:
    QWidget* buildProfileProductionBody();
    void buildButtons();
    void refresh();
    QWidget* openSection();
    bool hasUnsavedThresholds() const;
    bool hasUnconfirmedPriceList() const;
    Task<bool> saveDoors();
    Task<> save();

    mutable UiColors colors_;
    Services services_;
    ScreenNotices notices_{*this};
    ProfileSettingsState state_;
    SectionMenu* menu_;
    QStackedWidget* content_;
    QMap<ProfileProductionSection, QWidget*> sections_; // those that were opened
    Button* save_ = nullptr;
    bool isSavingDoors_ = false;
};
