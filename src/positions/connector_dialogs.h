#pragma once

#include "construction/edits/module_edits.h"
#include "ui/dialogs/dialog.h"

class DropdownField;
class ElidedLabel;
class SegmentedChoice;

QString connectorSideWord(const QString& side); // "справа"

struct ConnectorChoice {
    ConnectorProfileOption option;
    AssemblyModuleSeedMode seedMode = AssemblyModuleSeedMode::mirroredCopy;
};

// "Соединитель и новое изделие": with which profile a new module is joined, and what it starts as.
class ConnectorChoiceDialog : public DialogOf<ConnectorChoice> {
    Q_OBJECT

public:
    // `finishMode`: of the module that it is joined to. There must be an option.
    ConnectorChoiceDialog(const QString& side, const QString& finishMode, const QList<ConnectorProfileOption>& options);

private:
    void refresh();

    QList<ConnectorProfileOption> options_; // of one finish
    ConnectorChoice choice_;
    ElidedLabel *price_, *reinforcement_, *problems_, *explanation_;
    Button* add_;
};

// "Заменить соединитель": another profile or colour.
class ReplaceConnectorDialog : public DialogOf<ConnectorProfileOption> {
    Q_OBJECT

public:
    ReplaceConnectorDialog(const AssemblyConnection& connection, const QList<ConnectorProfileOption>& options);

private:
    void chooseFinish(const QString& finishMode);
    void refresh();

    QList<ConnectorProfileOption> options_; // of both finishes
    QString present_; // the connector's profile by its name, until the member chooses one
    std::optional<ConnectorProfileOption> wanted_; // in whichever colour
    std::optional<ConnectorProfileOption> option_; // the same in the chosen one
    QString finishMode_;
    DropdownField* profile_;
    SegmentedChoice* finish_;
    ElidedLabel *facts_, *price_;
    Button* apply_;
};

struct ConnectorEnds {
    AssemblyPortPolicy start = AssemblyPortPolicy::mountingEdge;
    AssemblyPortPolicy end = AssemblyPortPolicy::mountingEdge;
};

// "Настроить длину": where the connector's ends stop.
class ConnectorLengthDialog : public DialogOf<ConnectorEnds> {
    Q_OBJECT

public:
    ConnectorLengthDialog(const AssemblyConnection& connection, int lengthMm);

private:
    DropdownField* addEnd(const QString& label, AssemblyPortPolicy ConnectorEnds::*end);

    ConnectorEnds ends_;
};
