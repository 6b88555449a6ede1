#pragma once

#include "catalogs/hardware/door_component_form.h"
#include "ui/dialogs/sending_dialog.h"

class DropdownField;
class NumberField;
class SwitchRow;
class TextField;

// One part of a door. It stays open, with all that was typed, until `send` has brought it to the server; what that
// throws stands above the buttons.
class DoorComponentEditor : public SendingDialog<QJsonObject> {
    Q_OBJECT

public:
    using Send = std::function<Task<>(QJsonObject record)>;

    // An empty component: a new one.
    DoorComponentEditor(const QList<QJsonObject>& systems, const QJsonObject& component, Send send);

    bool hasUnsavedWork() const override { return typed() != opened_; }

private:
    void build(const QList<QJsonObject>& systems);
    void addSystemChoice(const QList<QJsonObject>& systems);
    void fill();
    void chooseKind(const QString& kind);
    DoorComponentForm typed() const;
    bool showsNoProblem();
    Task<> saveTyped();
    Task<bool> isSent(QJsonObject record);

    const QJsonObject component_;
    const DoorComponentForm opened_;
    Send send_;
    QString problem_;
    DropdownField* system_ = nullptr; // only where there are several
    DropdownField *group_, *kind_;
    TextField *name_, *article_, *manufacturer_, *supplier_;
    NumberField* quantity_;
    TextField* unit_;
    NumberField *backset_, *sortOrder_;
    TextField* notes_;
    SwitchRow* isActive_;
};
