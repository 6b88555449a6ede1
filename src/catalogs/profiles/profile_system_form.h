#pragma once

#include "catalog_data/saving_record.h"
#include "catalogs/profiles/profile_system_fields.h"
#include "ui/dialogs/dialog.h"

class NumberField;
class SegmentedChoice;
class SwitchRow;
class TextField;

struct ProfileSystemFormResult {
    QJsonObject system; // as the server has saved it
    bool opensElements = false; // the member wants to go on with its profiles
};

// A system of the master catalog. It stays open, with all that was typed, until `save` has brought it to the server.
class ProfileSystemForm : public DialogOf<ProfileSystemFormResult> {
    Q_OBJECT

public:
    ProfileSystemForm(const QJsonObject& system, SaveRecord save); // an empty one: a new system

    bool hasUnsavedWork() const override;

private:
    void build();
    void fill(const ProfileSystemFields& fields);
    void buildButtons();
    ProfileSystemFields typed() const;
    bool validate();
    Task<> saveMasterProfileSystem(bool opensElements);
    Task<std::optional<QJsonObject>> send(QJsonObject record);

    QJsonObject system_;
    SaveRecord save_;
    TextField *brand_, *series_;
    SegmentedChoice *type_, *grooveAxis_;
    NumberField* sealThickness_;
    SwitchRow* isActive_;
    TextField* notes_;
};
