#pragma once

#include "catalogs/fillings/filling_form.h"
#include "ui/dialogs/sending_dialog.h"

class ApiClient;
class ElidedLabel;
class FeatureTagChooser;
class FillingColorSelector;
class NumberField;
class TextField;

// One filling. It stays open, with all that was typed, until `send` has brought it to the server; what that throws
// stands above the buttons.
class FillingEditorDialog : public SendingDialog<QJsonObject> {
    Q_OBJECT

public:
    using Send = std::function<Task<QJsonObject>(QJsonObject filling)>;

    // An empty filling: a new one. The API client reads formulas for it.
    FillingEditorDialog(ApiClient& api, const QJsonObject& filling, const QJsonObject& type,
        const QList<QJsonObject>& colors, Send send);

    bool hasUnsavedWork() const override;

private:
    void build(const QList<QJsonObject>& colors);
    void addFeatures();
    void fill();
    FillingForm typed() const;

    Task<> autofillFillingFeatures();
    void take(const FormulaFeatures& features);
    void showAutofillStatus(const QString& text, bool isError);

    Task<> submitFilling();
    bool showProblems(const FillingForm& form);
    Task<bool> isSent(QJsonObject filling);

    ApiClient& api_;
    Send send_;
    const FillingForm opened_;
    QString problem_;
    TextField* formula_;
    NumberField* thickness_;
    TextField* notes_;
    // Of a glass unit.
    Button* autofill_ = nullptr;
    ElidedLabel* autofillStatus_ = nullptr;
    FeatureTagChooser* features_ = nullptr;
    // Of any other filling.
    FillingColorSelector* color_ = nullptr;
};
