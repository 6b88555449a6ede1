#pragma once

#include "catalogs/settings/profile_settings_state.h"

#include <QWidget>

class LoadView;
class QVBoxLayout;
class ScrollPage;

// One section of the settings dialog. It keeps nothing by itself: its controls show the state, and a change is an edit
// of the state. It scrolls, and follows the state only while it is in sight.
class ProfileSection : public QWidget {
    Q_OBJECT

public:
    // The key names the content for tests: "profile-production-general-content".
    ProfileSection(ProfileSettingsState& state, const QString& contentKey);

    // A save stumbled here. The fields say why by themselves; this brings the place into sight.
    virtual void reveal(const SettingsProblem& problem);

protected:
    ProfileSettingsState& state() const { return state_; }
    QVBoxLayout* content() const; // put the controls here
    void addField(QWidget* field); // no wider than what is typed there needs
    void scrollTo(QWidget* child);

    virtual void refresh() { } // brings what `content` holds into step with the state
    virtual void showLoad(LoadView& view); // by default that of the elements and settings, which most sections show

    void showEvent(QShowEvent* event) override;

private:
    void follow();

    ProfileSettingsState& state_;
    ScrollPage* page_;
    LoadView* view_;
};
