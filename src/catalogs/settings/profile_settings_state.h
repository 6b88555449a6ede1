#pragma once

#include "api/api_client.h"
#include "api/page_load.h"
#include "catalogs/settings/settings_problem.h"
#include "core/state.h"
#include "ui/dialogs/notices.h"

// The dialog that takes a profile system into a production's work, without its widgets. What was typed lives here until
// the dialog ends: no failure and no reload takes it away.
class ProfileSettingsState : public State {
    Q_OBJECT

public:
    // `entry` is what the production does with the system, as its list has it.
    ProfileSettingsState(
        ApiClient& api, Notices& notices, QString productionId, QJsonObject entry, QObject* parent = nullptr);

    const QString& productionId() const { return productionId_; }
    QString profileSystemId() const; // empty: the entry names none
    QString profileSystemName() const;

    const ProfileSettings& settings() const { return settings_; }
    void change(const ProfileSettings& edited); // takes over what an edit changed

    // Of all sections that show elements or settings. The strike plates have their own: `settings().strikePlates`. A
    // reload keeps the content; when it fails, that is told and there is no error text.
    bool isLoading() const { return load_.isRunning(); }
    const QString& errorText() const { return errorText_; }
    Task<> loadProfileSystemProductionSettings(); // also when the price list has switched elements
    Task<> retryProfileStrikePlates();

    bool isSaving() const { return isSaving_; } // every control is off
    bool isWriting() const { return isWriting_; } // the settings are on their way, also without this state
    bool maySave() const;
    bool mayLeave() const { return !isSaving_ && !isPriceListBusy_; } // this section, or the dialog
    void setPriceListBusy(bool isBusy);
    bool hasUnsavedChanges() const { return !hasSaved_ && ::hasUnsavedChanges(settings_); }
    // Something may have been written, also by a save that failed: whoever opened the dialog reads its list again.
    bool hasWritten() const { return hasWritten_; }
    void noteWritten() { hasWritten_ = true; } // by the price list or the office doors, which save by themselves
    Task<> saveProfileSystemProductionSettings();

    ProfileProductionSection section() const { return section_; }
    void selectProfileSection(ProfileProductionSection section);
    ProfileProductionCategoryView view(ProfileProductionSection section) const { return views_.value(section); }
    void selectView(ProfileProductionSection section, ProfileProductionCategoryView view);

    // What the last save stumbled over, until it is mended: stands beside its field.
    const std::optional<SettingsProblem>& problem() const { return problem_; }

signals:
    // Its section and view are chosen, and the message is told. What remains: open the group, scroll to the place.
    void problemFound(const SettingsProblem& problem);
    void saved(const QString& warning); // the server's, or empty; the dialog closes

protected:
    void settle() override;

private:
    void takeOver(const ProfileSettings& stored);
    Task<> followColleagues();
    void show(const SettingsProblem& problem);

    ApiClient& api_;
    Notices& notices_;
    QString productionId_, errorText_;
    ProfileSettings settings_;
    QStringList colleagues_; // what others have changed under the member's changes, until he is told
    bool hasLoaded_ = false;
    bool isSaving_ = false;
    bool isWriting_ = false;
    bool isPriceListBusy_ = false;
    bool hasWritten_ = false;
    bool hasSaved_ = false; // all of it: the dialog closes
    PageLoad load_{[this] { loadProfileSystemProductionSettings(); }};
    ProfileProductionSection section_ = ProfileProductionSection::general;
    QMap<ProfileProductionSection, ProfileProductionCategoryView> views_;
    std::optional<SettingsProblem> problem_;
};
