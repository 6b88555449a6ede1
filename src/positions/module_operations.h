#pragma once

#include "construction/edits/module_edits.h"
#include "core/task.h"
#include "ui/dialogs/notices.h"

#include <QHash>
#include <QWidget>

class PositionEditorState;

// What the page of a position does with the modules of an assembled one and with the connectors between them: menus at
// the pointer and dialogs, each change one step of the history. Nothing happens while the position is locked.
class ModuleOperations : public QObject {
    Q_OBJECT

public:
    ModuleOperations(QWidget& page, PositionEditorState& state, Notices& notices, Dialogs& dialogs);

    Task<> addModule(AdditionalProfileSide side); // beside or on top of the active one
    // `at` in the coordinates of the opener.
    Task<> showModuleMenu(QWidget& opener, int moduleIndex, QPoint at);
    Task<> showConnectorMenu(QWidget& opener, ConnectorKey key, QPoint at);

private:
    using Options = QList<ConnectorProfileOption>;

    Task<Options> cachedConnectorOptions(QString profileSystemId, QString side, QString finish);
    // Of several colours, the wanted one first. Nothing when there are none; then the member was told.
    enum class Wish { firstThatSuits, both };
    Task<std::optional<Options>> offeredConnectors(
        QString profileSystemId, QString side, QStringList finishes, Wish wish);
    Task<> deleteBranch(int moduleIndex);
    Task<> changeProfile(ConnectorKey key);
    Task<> changeLength(ConnectorKey key);

    QWidget& page_;
    PositionEditorState& state_;
    Notices& notices_;
    Dialogs& dialogs_;
    bool isChoosing_ = false; // one module at a time: the connectors may be long in coming
    QHash<QString, Options> connectorOptions_; // by system, side and finish
};
