#include "documents/print_dialog/print_sections.h"

#include "documents/print_dialog/edited_document.h"
#include "ui/controls/section_card.h"
#include "ui/controls/segmented_choice.h"
#include "ui/controls/switch_row.h"
#include "ui/display/elided_label.h"
#include "ui/element_key.h"
#include "ui/even_columns.h"
#include "ui/fields/number_field.h"
#include "ui/focus/tab_order.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

namespace {

enum class BelowSwitches { nothing, discount, footerText, sketchMode };

struct SectionRow {
    QStringView text;
    bool PrintOptions::*part;
};
struct Section {
    QStringView title;
    QList<SectionRow> rows = {};
    BelowSwitches below = BelowSwitches::nothing;
    QStringView note = {};
};

QList<Section> sectionsOf(DocumentType documentType)
{
    switch (documentType) {
    case DocumentType::commercialProposal:
        return {{u"Секции КП",
                    {{u"Эскиз изделия", &PrintOptions::showDrawing}, {u"Остекление", &PrintOptions::showGlassUnits},
                        {u"Фурнитура", &PrintOptions::showHardware},
                        {u"Комментарии позиций", &PrintOptions::showComments}}},
            {u"Цены в КП",
                {{u"Показывать цены позиций", &PrintOptions::showPositionPrices},
                    {u"Показывать итоговую сумму", &PrintOptions::showTotalPrice}},
                BelowSwitches::discount},
            {u"Текст в конце КП", {}, BelowSwitches::footerText}};
    case DocumentType::glassOrder:
    case DocumentType::standardGlassOrder:
    case DocumentType::nonstandardGlassOrder:
        return {{u"Бланк стеклопакетов", {{u"Отображать цену", &PrintOptions::showTotalPrice}}}};
    case DocumentType::sprossLayout:
        return {{u"Бланк раскладки",
            {{u"Чертёж стеклопакета", &PrintOptions::showDrawing},
                {u"Итоговый погонный метраж", &PrintOptions::showGroupTotals},
                {u"Предупреждения", &PrintOptions::showWarnings}},
            BelowSwitches::nothing, u"На чертеже размеры указаны от края стеклопакета до центра оси шпроса."}};
    case DocumentType::assemblySpecification:
        return {{u"Эскизы позиций", {{u"Печатать эскизы", &PrintOptions::showDrawing}}, BelowSwitches::sketchMode}};
    case DocumentType::productionSpecification:
    case DocumentType::standardProductionSpecification:
    case DocumentType::nonstandardProductionSpecification:
    case DocumentType::unknown:
        break;
    }
    return {{u"Изделие",
                {{u"Эскиз изделия", &PrintOptions::showDrawing},
                    {u"Выбранные элементы", &PrintOptions::showSelectedElements}}},
        {u"Комплектация",
            {{u"Нарезка профиля", &PrintOptions::showProfileCuts},
                {u"Армирование", &PrintOptions::showReinforcementCuts}, {u"Штапик", &PrintOptions::showGlazingBeadCuts},
                {u"Стеклопакеты", &PrintOptions::showGlassUnits}, {u"Фурнитура", &PrintOptions::showHardware},
                {u"Доп. элементы сборки", &PrintOptions::showComponentLines}}},
        {u"Контроль",
            {{u"Предупреждения", &PrintOptions::showWarnings}, {u"Комментарии", &PrintOptions::showComments}}}};
}

} // namespace

PrintSections::PrintSections(EditedDocument& document, QWidget* parent)
    : QWidget(parent), document_(document), heading_(headingLabel(u"Секции документа"_s)), cards_(new QWidget)
{
    QVBoxLayout* column = columnIn(this, 12);
    column->addWidget(heading_);
    column->addWidget(cards_);
    constexpr int leastForTwo = 620;
    new EvenColumns(cards_, {.columns = [](int width) { return width < leastForTwo ? 1 : 2; }});
}

void PrintSections::build()
{
    const DocumentType type = document_.options().documentType;
    documentType_ = type;
    heading_->setVisible(!isGlassOrderType(type) && type != DocumentType::assemblySpecification);
    switches_.clear();
    discount_ = nullptr;
    footer_ = nullptr;
    sketchMode_ = nullptr;
    qDeleteAll(cards_->findChildren<SectionCard*>(Qt::FindDirectChildrenOnly));
    for (const Section& section : sectionsOf(type)) {
        auto* card = new SectionCard(section.title.toString());
        if (!section.note.isEmpty())
            card->body()->addWidget(noteLabel(section.note.toString()));
        for (const SectionRow& row : section.rows)
            addSwitch(card, row.text.toString(), row.part);
        if (section.below == BelowSwitches::discount)
            addDiscount(card);
        if (section.below == BelowSwitches::footerText)
            addFooter(card);
        if (section.below == BelowSwitches::sketchMode)
            addSketchMode(card);
        card->body()->addStretch(1);
        cards_->layout()->addWidget(card);
        card->show();
    }
}

void PrintSections::addSwitch(SectionCard* section, const QString& text, bool PrintOptions::*part)
{
    auto* row = new SwitchRow({.text = text, .isMarkFirst = true});
    connect(row, &SwitchRow::clicked, &document_, [this, part](bool isOn) { document_.setSectionOption(part, isOn); });
    section->body()->addWidget(row);
    switches_.append({row, part});
}

void PrintSections::addDiscount(SectionCard* section)
{
    discount_ = new SwitchRow({.text = u"Персональная скидка клиента"_s, .isMarkFirst = true});
    discountHint_ = noteLabel({});
    percent_ = new NumberField(Digits::withSignAndDecimals, {.label = u"Процент"_s, .suffix = u"%"_s});
    percent_->setFixedWidth(160);
    constexpr int indent = 52; // below the switch's text
    section->body()->addWidget(discount_);
    for (QWidget* part : std::initializer_list<QWidget*>{discountHint_, percent_})
        section->body()->addLayout([part] {
            auto* line = withGap(new QHBoxLayout, 0, {indent, 0, 0, 0});
            line->addWidget(part);
            line->addStretch(0);
            return line;
        }());
    connect(discount_, &SwitchRow::clicked, &document_, &EditedDocument::setCustomerDiscount);
    connect(percent_, &NumberField::edited, &document_, &EditedDocument::typeDiscountPercent);
    connect(percent_, &NumberField::changed, this, [this] { percent_->setError(percent_->problem()); });
    connect(percent_, &NumberField::submitted, &document_, [this] {
        document_.showDiscountPercent();
        if (!leadToProblem())
            percent_->parentWidget()->setFocus(); // without a focus at all the field would get it back
    });
}

bool PrintSections::leadToProblem()
{
    const QString problem = document_.discountProblem();
    if (problem.isEmpty())
        return false;
    percent_->setError(problem);
    focusByKey(*percent_->editor(), Qt::OtherFocusReason);
    return true;
}

void PrintSections::addFooter(SectionCard* section)
{
    footer_ = new TextField({.label = u"Дополнительный текст"_s, .limit = 20000, .leastLines = 10, .mostLines = 16});
    setElementKey(footer_, u"print-footer-text"_s);
    connect(footer_, &TextField::edited, &document_, &EditedDocument::setFooterText);
    section->body()->addWidget(footer_);
}

void PrintSections::addSketchMode(SectionCard* section)
{
    sketchMode_ = new SegmentedChoice({{.key = u"summary"_s, .text = u"Кратко"_s},
        {.key = u"compact"_s, .text = u"Компактно"_s}, {.key = u"standard"_s, .text = u"Стандарт"_s}});
    connect(sketchMode_, &SegmentedChoice::chosen, &document_, &EditedDocument::setAssemblySketchMode);
    section->body()->addWidget(sketchMode_);
}

void PrintSections::refresh()
{
    const PrintOptions& options = document_.options();
    if (documentType_ != options.documentType)
        build();
    for (const auto& [row, part] : std::as_const(switches_))
        row->setChecked(options.*part);
    if (discount_) {
        const bool isAvailable = customerDiscountAvailable(options, document_.printState());
        discount_->setEnabled(isAvailable && document_.args().mayPrice);
        discount_->setChecked(isAvailable && options.hasCustomerDiscount);
        discountHint_->setText(document_.args().mayPrice ? customerDiscountHint(options, document_.printState())
                                                         : u"Скидку задаёт менеджер."_s);
        percent_->setVisible(discount_->isChecked());
        percent_->setText(document_.discountText());
        percent_->setReadOnly(!document_.args().mayPrice);
    }
    if (footer_)
        footer_->setText(options.footerText);
    if (sketchMode_) {
        const QString mode = options.assemblySketchMode;
        const bool isKnown = mode == "compact"_L1 || mode == "standard"_L1;
        sketchMode_->setCurrent(isKnown ? mode : u"summary"_s);
        sketchMode_->setVisible(options.showDrawing);
    }
}
