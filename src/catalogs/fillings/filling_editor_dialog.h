#pragma once

#include "catalogs/fillings/filling_form.h"
#include "ui/dialogs/record_dialog.h"

class ApiClient;
class ElidedLabel;
class FeatureTagChooser;
class FillingColorSelector;
class NumberField;
class TextField;

class FillingEditorDialog : public RecordDialog {
    Q_OBJECT

public:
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

    ApiClient& api_;
    const FillingForm opened_;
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
