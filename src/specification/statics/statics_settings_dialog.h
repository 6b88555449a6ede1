#pragma once

#include "api/api_client.h"
#include "core/merged_changes.h"
#include "specification/statics/statics_settings_form.h"
#include "ui/dialogs/sending_dialog.h"

class DropdownField;
class ElidedLabel;
class NoteBox;
class NumberField;
class StatusChip;
class SwitchRow;

// Where the building stands and how hard the wind blows there. It sends by itself and answers the order's new settings.
class StaticsSettingsDialog : public DialogOf<QJsonObject> {
    Q_OBJECT

public:
    StaticsSettingsDialog(ApiClient& api, const QString& orderId, const QJsonObject& settings, const QString& address);

    bool hasUnsavedWork() const override;

private:
    void addObject();
    void addMethodology();
    void addLocation(QVBoxLayout* column);
    void addInputs();
    void refresh();
    bool validate();
    Task<> saveStaticsSettings();
    Task<std::optional<QJsonObject>> sendForm(); // nothing: the member has to see a colleague's first

    ApiClient& api_;
    const QString orderId_;
    const QJsonObject settings_;
    const QString address_;
    StaticsSettingsForm form_;
    ColleaguesText colleagues_;
    QList<ReplacedValue> told_; // what of a colleague's the member replaces knowingly
    SwitchRow *enabled_, *manual_;
    QWidget* inputs_;
    StatusChip* source_;
    ElidedLabel* resolution_;
    DropdownField *region_, *terrain_;
    NumberField* height_;
};

// The page shows the settings that it loaded and the object's address as the order has it. Answers the settings that
// the order then has, or nothing when none were saved.
QFuture<std::optional<QJsonObject>> openStaticsSettingsDialog(
    QWidget& page, ApiClient& api, const QString& orderId, const QJsonObject& settings, const QString& address);
