#include "catalogs/fillings/filling_editor_dialog.h"

#include "catalog_data/glass_types.h"
#include "catalogs/fillings/feature_tag_chooser.h"
#include "catalogs/fillings/filling_color_selector.h"
#include "ui/dialogs/toast.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/focus/tab_order.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static TextField* firstField(bool isGlassUnit)
{
    return isGlassUnit ? new TextField({.label = u"Формула"_s, .hint = u"Например, 4-16Ar-4И"_s})
                       : new TextField({.label = u"Название"_s, .hint = u"Например, Сэндвич-панель белая"_s});
}

FillingEditorDialog::FillingEditorDialog(
    ApiClient& api, const QJsonObject& filling, const QJsonObject& type, const QList<QJsonObject>& colors, Send send)
    : RecordDialog(
        {.title = filling.isEmpty() ? u"Новое заполнение"_s : u"Заполнение"_s, .width = 520, .closesOutside = false},
        std::move(send), u"Не удалось сохранить заполнение"_s),
      api_(api), opened_(initFillingEditorFields(filling, type)), formula_(firstField(opened_.isGlassUnit())),
      // Takes a comma as well: without one "4,5" would silently become 45.
      thickness_(new NumberField(Digits::withDecimals, {.label = u"Толщина, мм"_s})),
      notes_(new TextField({.label = u"Заметка"_s, .mostLines = 3}))
{
    build(colors);
    fill();
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &FillingEditorDialog::submitFilling);
    formula_->editor()->setFocus();
}

void FillingEditorDialog::build(const QList<QJsonObject>& colors)
{
    body()->addWidget(formula_);
    body()->addWidget(thickness_);
    if (opened_.isGlassUnit())
        addFeatures();
    else
        body()->addWidget(color_ = new FillingColorSelector(colors));
    body()->addWidget(noteLabel(u"Видимость в производстве меняется переключателем в таблице."_s));
    body()->addWidget(notes_);
}

void FillingEditorDialog::addFeatures()
{
    autofill_ = new Button({.text = u"Заполнить автоматически"_s, .icon = u"auto_awesome"_s, .kind = ButtonKind::text});
    autofillStatus_ = noteLabel({});
    features_ = new FeatureTagChooser;
    QHBoxLayout* head = addRow(body(), 8);
    head->addWidget(new ElidedLabel(u"Характеристики"_s, {.weight = Weight::bold}), 1);
    head->addWidget(autofill_);
    body()->addWidget(autofillStatus_);
    body()->addWidget(features_);
    showAutofillStatus({}, false);
    connect(autofill_, &Button::clicked, this, &FillingEditorDialog::autofillFillingFeatures);
    connect(formula_, &TextField::edited, this, [this] { showAutofillStatus({}, false); }); // it spoke of another one
}

void FillingEditorDialog::fill()
{
    formula_->setText(opened_.formula);
    thickness_->setText(opened_.thickness);
    notes_->setText(opened_.notes);
    if (features_)
        features_->setTags(opened_.tags);
    if (color_)
        color_->set(opened_.colorMode, opened_.colorId);
}

FillingForm FillingEditorDialog::typed() const
{
    FillingForm form = opened_;
    form.formula = formula_->text();
    form.thickness = thickness_->text();
    form.notes = notes_->text();
    if (features_)
        form.tags = features_->tags();
    if (color_) {
        form.colorMode = color_->mode();
        form.colorId = color_->colorId();
    }
    return form;
}

bool FillingEditorDialog::hasUnsavedWork() const
{
    return RecordDialog::hasUnsavedWork() || typed() != opened_;
}

Task<> FillingEditorDialog::autofillFillingFeatures()
{
    const QString formula = formula_->text().trimmed();
    if (formula.isEmpty())
        co_return showAutofillStatus(u"Введите формулу, чтобы заполнить характеристики автоматически."_s, true);
    showAutofillStatus({}, false);
    autofill_->setBusy(true);
    const BusyGuard reading(this, [this] { autofill_->setBusy(false); });
    try {
        const auto features = FormulaFeatures::fromJson(co_await suggestGlassFeatures(api_, formula));
        if (formula_->text().trimmed() == formula)
            take(features);
        else
            co_await autofillFillingFeatures(); // another one stands there by now
    } catch (const std::exception& failure) {
        showAutofillStatus(wordsOfFailure(failure, u"Не удалось заполнить характеристики автоматически"_s), true);
    }
}

void FillingEditorDialog::take(const FormulaFeatures& features)
{
    if (features.isEmpty())
        return showAutofillStatus(u"Формула не распознана. Добавьте характеристики вручную."_s, true);
    if (!features.tags.isEmpty())
        features_->setTags(features.tags);
    if (features.thicknessMm)
        thickness_->setText(QString::number(*features.thicknessMm));
    showAutofillStatus(u"Характеристики и толщина заполнены по формуле."_s, false);
}

void FillingEditorDialog::showAutofillStatus(const QString& text, bool isError)
{
    autofillStatus_->setText(text);
    autofillStatus_->setColor(isError ? &UiColors::error : &UiColors::secondaryText);
    autofillStatus_->setVisible(!text.isEmpty());
}

Task<> FillingEditorDialog::submitFilling()
{
    if (features_)
        features_->takeTyped(); // a characteristic that was typed, but not added
    const FillingForm form = typed();
    setError({});
    if (!showProblems(form))
        co_await submitRecord(form.record());
}

bool FillingEditorDialog::showProblems(const FillingForm& form)
{
    const QString formula = form.formulaProblem(), thickness = form.thicknessProblem(opened_);
    const bool isTyped = formula.isEmpty() && thickness.isEmpty();
    const QString color = isTyped ? form.colorProblem() : QString();
    formula_->setError(formula);
    thickness_->setError(thickness);
    if (color_)
        color_->setError(color);
    if (!isTyped)
        focusByKey(*(formula.isEmpty() ? thickness_ : formula_)->editor(), Qt::OtherFocusReason);
    else if (!color.isEmpty())
        showTopToast(*this, color, {.type = TopToastType::error});
    return !isTyped || !color.isEmpty();
}
