#include "catalogs/fillings/feature_tag_chooser.h"

#include "catalogs/fillings/filling_form.h"
#include "catalogs/fillings/filling_record.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"
#include "ui/fields/text_field.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"

#include <QKeyEvent>
#include <QScrollArea>

using namespace Qt::StringLiterals;

FeatureTagChooser::FeatureTagChooser(QWidget* parent)
    : QWidget(parent),
      typed_(new TextField({.label = u"Добавить характеристику"_s, .hint = u"Например, шумоизоляционный"_s})),
      custom_(new QWidget), customChips_(new FlowLayout(custom_, {.gap = 6, .lineGap = 6}))
{
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(buildStandardChips());
    column->addWidget(typed_);
    column->addWidget(custom_);
    auto* add = new IconButton({.icon = u"add"_s, .hint = u"Добавить характеристику"_s, .size = 32});
    typed_->setTrailing(add);
    connect(add, &IconButton::clicked, this, &FeatureTagChooser::takeTyped);
    connect(typed_, &TextField::submitted, this, &FeatureTagChooser::takeTyped);
    showCustomChips();
}

QWidget* FeatureTagChooser::buildStandardChips()
{
    constexpr int height = 124; // three lines and a bit of the fourth: it can be seen that there are more
    auto* area = new QScrollArea;
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setFocusPolicy(Qt::NoFocus);
    area->setFixedHeight(height);
    auto* chips = new QWidget;
    auto* flow = new FlowLayout(chips, {.gap = 6, .lineGap = 6});
    for (const QString& tag : standardGlassFeatureTags) {
        auto* chip = new ChoiceChip({.text = tag});
        connect(chip, &ChoiceChip::clicked, this, [this, chip, tag] {
            if (chip->isChecked())
                return setTags(removeFeatureTag(tags_, tag));
            setTags(addFeatureTag(tags_, tag));
            if (tag.startsWith(normalizeFeatureTag(typed_->text()), Qt::CaseInsensitive)) // else it is another one
                typed_->setText({});
        });
        flow->addWidget(chip);
        standard_.append(chip);
    }
    area->setWidget(chips);
    chips->setAutoFillBackground(false);
    area->viewport()->setAutoFillBackground(false);
    return area;
}

void FeatureTagChooser::setTags(const QStringList& tags)
{
    const bool isCustomSame = customFeatureTags(tags) == customFeatureTags(tags_);
    tags_ = tags;
    for (qsizetype i = 0; i < standard_.size(); ++i)
        standard_[i]->setChecked(containsIgnoringCase(tags, standardGlassFeatureTags[i]));
    if (!isCustomSame)
        showCustomChips();
}

void FeatureTagChooser::showCustomChips()
{
    while (QLayoutItem* item = customChips_->takeAt(0)) {
        item->widget()->hide();
        item->widget()->deleteLater(); // it may be the one that was pressed
        delete item;
    }
    const QStringList tags = customFeatureTags(tags_);
    for (const QString& tag : tags) {
        auto* chip = new ChoiceChip({.text = tag, .isClearable = true});
        chip->setChecked(true);
        connect(chip, &ChoiceChip::clicked, this, [this, tag] {
            typed_->editor()->setFocus(); // the chip goes
            setTags(removeFeatureTag(tags_, tag));
        });
        customChips_->addWidget(chip);
    }
    custom_->setVisible(!tags.isEmpty());
}

void FeatureTagChooser::takeTyped()
{
    if (normalizeFeatureTag(typed_->text()).isEmpty())
        return;
    setTags(addFeatureTag(tags_, typed_->text()));
    typed_->setText({});
}

// Enter in the field adds what was typed. It must not go on to the dialog, which would save.
void FeatureTagChooser::keyPressEvent(QKeyEvent* event)
{
    if (event->key() != Qt::Key_Return && event->key() != Qt::Key_Enter)
        QWidget::keyPressEvent(event);
}
