#include "catalogs/fillings/filling_color_selector.h"

#include "catalogs/fillings/filling_form.h"
#include "core/json.h"
#include "ui/fields/dropdown_field.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

const QList<Choice>& fillingColorModes()
{
    static const QList<Choice> modes{{u"none"_s, u"Без цвета"_s}, {u"white"_s, u"Белый"_s},
        {u"one_sided"_s, u"Односторонний"_s}, {u"two_sided"_s, u"Двусторонний"_s}};
    return modes;
}

FillingColorSelector::FillingColorSelector(const QList<QJsonObject>& colors, QWidget* parent)
    : QWidget(parent), modes_(new DropdownField({.label = u"Цветовой режим"_s})),
      colors_(new DropdownField({.label = u"Цвет"_s, .hint = u"Выберите цвет"_s}))
{
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(modes_);
    column->addWidget(colors_);
    modes_->setChoices(fillingColorModes(), u"none"_s);
    QList<Choice> offered;
    for (const QJsonObject& color : colors)
        if (boolOf(color, u"is_active", true))
            offered.append({textOf(color, u"id"), textOr(color.value("name"_L1), u"Цвет"_s)});
    colors_->setChoices(offered);
    connect(modes_, &DropdownField::chosen, this,
        [this](const QString& mode) { set(mode, hasColorOfCatalog(mode) ? colorId_ : QString()); });
    connect(colors_, &DropdownField::chosen, this, [this](const QString& colorId) { set(mode_, colorId); });
}

void FillingColorSelector::set(const QString& mode, const QString& colorId)
{
    mode_ = mode;
    colorId_ = colorId;
    modes_->setCurrent(mode);
    colors_->setCurrent(colorId);
    colors_->setVisible(hasColorOfCatalog(mode));
    colors_->setError({});
}

void FillingColorSelector::setError(const QString& error)
{
    colors_->setError(error);
}
