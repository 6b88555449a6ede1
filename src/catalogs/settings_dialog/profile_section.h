#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/lists/row_source.h"

#include <QWidget>

class LazyRows;
class LoadView;
class QVBoxLayout;
class StatePanel;
struct StatePanelOptions;

// One section of the settings dialog: controls, and often a list below them. It keeps nothing by itself: its controls
// show the state, and a change is an edit of the state. It scrolls, and follows the state only while it is in sight.
class ProfileSection : public QWidget {
    Q_OBJECT

public:
    // The key names the content for tests: "profile-production-general-content".
    ProfileSection(ProfileSettingsState& state, const QString& contentKey);

    // A save stumbled here. The fields say why by themselves; this brings the place into sight.
    void reveal(const SettingsProblem& problem);

protected:
    ProfileSettingsState& state() const { return state_; }
    QVBoxLayout* content() const { return content_; } // put the controls here
    LazyRows* rows() const { return rows_; }
    // Below the controls: rows, made only where the person looks, or a panel while there are none.
    void showRows(const RowSource& source, const StatePanelOptions& whenEmpty);

    virtual void refresh() { } // brings all that into step with the state
    virtual QWidget* placeOf(
        const SettingsProblem& problem); // the field that it is about, by default that of a setting
    // By default those of the elements and settings, which most sections show.
    virtual void showLoad(LoadView& view);
    virtual void repeatLoad();

    void showEvent(QShowEvent* event) override;

private:
    void follow();

    ProfileSettingsState& state_;
    LazyRows* rows_;
    QVBoxLayout* content_;
    StatePanel* empty_;
    LoadView* view_;
};
