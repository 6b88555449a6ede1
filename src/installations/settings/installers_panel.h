#pragma once

#include "installations/records/installation_assignee.h"
#include "installations/settings/external_installers_state.h"
#include "ui/dialogs/dialog.h"

class KeyedRows;
class LoadView;
class NoteBox;

struct InstallersPanelRights {
    bool canManageTeam = false; // the way to the company's members
    bool canEditExternal = false;
};

// Everybody to whom installations can be given. Answers true when the member wants to see the company's team. Whoever
// opened it asks for the assignees again afterwards: somebody may have been added.
class InstallersPanel : public DialogOf<bool> {
    Q_OBJECT

public:
    InstallersPanel(ApiClient& api, const QList<InstallationAssignee>& assignees, InstallersPanelRights rights);

    void showMembers(const QList<InstallationAssignee>& assignees);

private:
    void buildHeader();
    void refresh();
    Task<> saveExternalInstaller(QString id); // empty: a new one

    ExternalInstallersState state_;
    QList<InstallationAssignee> members_;
    const InstallersPanelRights rights_;
    KeyedRows* rows_;
    NoteBox* failure_;
    LoadView* view_;
};

QString installerInitials(const QString& name); // "ИП" for "Иван Петров Сидоров"
