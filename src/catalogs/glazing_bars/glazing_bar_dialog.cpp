#include "catalogs/glazing_bars/glazing_bar_dialog.h"

#include "ui/controls/segmented_choice.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/fields/number_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static NumberField* lengthField(const QString& label, const QString& help)
{
    return new NumberField(Digits::withDecimals, {.label = label, .help = help});
}

GlazingBarDialog::GlazingBarDialog(const QJsonObject& bar, Send send)
    : RecordDialog(
        {.title = bar.isEmpty() ? u"Новый шпрос"_s : u"Изменить шпрос"_s, .width = 520, .closesOutside = false},
        std::move(send), u"Не удалось сохранить шпрос"_s),
      opened_(GlazingBarForm::of(bar)),
      kind_(new SegmentedChoice({{u"overlay"_s, u"Накладной"_s}, {u"between_glass"_s, u"Межстекольный"_s}})),
      kindHint_(noteLabel({})), article_(new TextField({.label = u"Артикул"_s})),
      name_(new TextField({.label = u"Наименование"_s})), color_(new TextField({.label = u"Цвет"_s})),
      width_(lengthField(u"Ширина, мм"_s, u"Видимая ширина планки"_s)),
      edgeToAxis_(lengthField(u"Край → ось, мм"_s, u"Минимум до центра шпроса"_s)),
      axisSpacing_(lengthField(u"Минимальный шаг осей, мм"_s, u"Расстояние между центрами соседних шпросов"_s)),
      cavityFrom_(lengthField(u"Камера от, мм"_s, u"Минимальная ширина"_s)),
      cavityTo_(lengthField(u"Камера до, мм"_s, u"Максимальная ширина"_s)), cavity_(new QWidget),
      isActive_(new SwitchRow({.text = u"Активен"_s}))
{
    build();
    fill(opened_);
    connect(kind_, &SegmentedChoice::chosen, this, &GlazingBarDialog::showKind);
    addCancelButton();
    Button* save = addButton({.text = u"Сохранить"_s, .kind = ButtonKind::filled});
    connect(save, &Button::clicked, this, &GlazingBarDialog::submitGlazingBarDialog);
    article_->editor()->setFocus();
}

void GlazingBarDialog::build()
{
    body()->addWidget(kind_);
    body()->addWidget(kindHint_);
    for (TextField* field : {article_, name_, color_})
        body()->addWidget(field);
    QHBoxLayout* lengths = addRow(body(), 12);
    lengths->addWidget(width_, 1);
    lengths->addWidget(edgeToAxis_, 1);
    body()->addWidget(axisSpacing_);
    QHBoxLayout* cavity = rowIn(cavity_, 12);
    cavity->addWidget(cavityFrom_, 1);
    cavity->addWidget(cavityTo_, 1);
    body()->addWidget(cavity_);
    body()->addWidget(isActive_);
}

void GlazingBarDialog::fill(const GlazingBarForm& form)
{
    kind_->setCurrent(form.kind);
    article_->setText(form.article);
    name_->setText(form.name);
    color_->setText(form.color);
    width_->setText(form.width);
    edgeToAxis_->setText(form.edgeToAxis);
    axisSpacing_->setText(form.axisSpacing);
    cavityFrom_->setText(form.cavityFrom);
    cavityTo_->setText(form.cavityTo);
    isActive_->setChecked(form.isActive);
    showKind();
}

void GlazingBarDialog::showKind()
{
    const bool isOverlay = kind_->current() == "overlay"_L1;
    kindHint_->setText(isOverlay
            ? u"Накладной шпрос клеится с двух сторон стеклопакета. В расходе его длина автоматически умножается на 2."_s
            : u"Межстекольный шпрос устанавливается внутри стеклопакета. Укажите допустимую ширину дистанционной "
              "камеры."_s);
    cavity_->setVisible(!isOverlay);
}

GlazingBarForm GlazingBarDialog::typed() const
{
    return {.article = article_->text(),
        .name = name_->text(),
        .color = color_->text(),
        .kind = kind_->current(),
        .isActive = isActive_->isChecked(),
        .width = width_->text(),
        .edgeToAxis = edgeToAxis_->text(),
        .axisSpacing = axisSpacing_->text(),
        .cavityFrom = cavityFrom_->text(),
        .cavityTo = cavityTo_->text()};
}

void GlazingBarDialog::submitGlazingBarDialog()
{
    const GlazingBarForm form = typed();
    const auto cavity = [&form](const QString& typed) {
        return form.isBetweenGlass() ? validateBarLength(typed, LeastLength::aboveZero) : QString();
    };
    showProblems({{article_, validateFieldFilled(form.article)}, {name_, validateFieldFilled(form.name)},
        {color_, validateFieldFilled(form.color)}, {width_, validateBarLength(form.width, LeastLength::aboveZero)},
        {edgeToAxis_, validateBarLength(form.edgeToAxis, LeastLength::zero)},
        {axisSpacing_, validateBarLength(form.axisSpacing, LeastLength::zero)}, {cavityFrom_, cavity(form.cavityFrom)},
        {cavityTo_, cavity(form.cavityTo)}});
    if (const QString problem = form.problem(); !problem.isEmpty())
        setError(problem);
    else
        submitRecord(form.record());
}
