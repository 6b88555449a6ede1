#pragma once

#include "catalogs/profiles/system_elements_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class ElementCard;
class LoadView;
class QStackedWidget;
class TabStrip;

// The elements of one profile system, a tab for each role. Who looks after the master catalog switches them on and off.
class SystemElementsScreen : public Page {
    Q_OBJECT

public:
    SystemElementsScreen(const Services& services, const QJsonObject& system, bool mayManage);
    void seenAgain() override { state_.reloadSystemElements(); }

private:
    ElementCard* buildCard(const ProfileCatalogElement& element);
    QString roleTabLabel(ProfileSystemElementRole role) const;
    void openElementDrawing(const QString& id);
    void refresh();

    bool mayManage_;
    ScreenDialogs dialogs_{*this};
    ScreenNotices notices_{*this};
    SystemElementsState state_;
    TabStrip* tabs_;
    QStackedWidget* lists_; // one for each role, so that each keeps its place
    LoadView* view_;
};
