#include "specification/hardware/hardware_options_block.h"

#include "ui/display/divider.h"
#include "ui/element_key.h"
#include "ui/flow_layout.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

HardwareOptionsBlock::HardwareOptionsBlock(QWidget* parent)
    : SpecSectionPanel(u"Параметры фурнитуры"_s, parent), security_(new KeyedRows({.gap = 2})),
      comfort_(new KeyedRows({.gap = 2})), notes_(new KeyedRows({.gap = 6})),
      divider_(setElementKey(new Divider(6), u"constructor-hardware-options-divider"_s)),
      withoutOptions_(new OptionNote(
          u"info_outline"_s, u"Для выбранной системы сейчас подключён базовый комплект без дополнительных опций."_s))
{
    build(passiveSash_, u"Пассивная штульповая створка"_s, &HardwareOptionsBlock::passiveSashChosen);
    build(handlePosition_, u"Расположение ручки"_s, &HardwareOptionsBlock::handlePositionChosen);
    auto* rows = new QWidget;
    auto* column = columnIn(rows, 0);
    for (QWidget* part : std::initializer_list<QWidget*>{security_, divider_, comfort_})
        column->addWidget(part);
    switches_ = new OptionsGroup(u"Опции фурнитуры"_s, rows);
    content()->addWidget(switches_);
    content()->addWidget(notes_);
    content()->addWidget(withoutOptions_);
}

template <typename Value>
void HardwareOptionsBlock::build(Tiles<Value>& tiles, const QString& title, void (HardwareOptionsBlock::*chosen)(Value))
{
    auto* place = new QWidget;
    auto* flow = new FlowLayout(place, {.gap = 6, .lineGap = 6});
    for (int index = 0; index < 2; ++index) {
        auto* tile = new OptionChoiceTile({});
        tiles.tiles.append(tile);
        flow->addWidget(tile);
        connect(tile, &OptionChoiceTile::clicked, this,
            [this, &tiles, index, chosen] { emit(this->*chosen)(tiles.choices[index].value); });
    }
    tiles.group = new OptionsGroup(title, place);
    content()->addWidget(tiles.group);
}

template <typename Value>
void HardwareOptionsBlock::refresh(Tiles<Value>& tiles, const QList<HardwareOptionChoice<Value>>& choices)
{
    tiles.group->setVisible(!choices.isEmpty());
    if (choices.isEmpty())
        return;
    tiles.choices = choices;
    for (int index = 0; index < tiles.tiles.size(); ++index) {
        const HardwareOptionChoice<Value>& choice = choices[index];
        tiles.tiles[index]->show(choice.title, choice.isChosen, choice.isEnabled, choice.explanation);
    }
}

void HardwareOptionsBlock::show(const HardwareOptionRows& options)
{
    setVisible(!options.isEmpty());
    refresh(passiveSash_, options.passiveSash);
    refresh(handlePosition_, options.handlePosition);
    showRows(security_, options.security);
    showRows(comfort_, options.comfort);
    switches_->setVisible(options.hasRows());
    divider_->setVisible(!options.security.isEmpty() && !options.comfort.isEmpty());
    withoutOptions_->setVisible(!options.hasRows());
    notes_->setVisible(!options.notes.isEmpty());
    notes_->show(rowsOf(
        options.notes, [](const QString& note) { return note; },
        [](const QString& note) {
            return new OptionNote(note.contains(u"детского замка") ? u"lock_outline"_s : u"info_outline"_s, note);
        },
        [](OptionNote*, const QString&) {}));
}

void HardwareOptionsBlock::showRows(KeyedRows* list, const QList<HardwareOptionRow>& rows)
{
    list->setVisible(!rows.isEmpty());
    list->show(rowsOf(
        rows, [](const HardwareOptionRow& row) { return QString::number(int(row.option)) + row.macoCode; },
        [this](const HardwareOptionRow& row) {
            auto* control = new OptionSwitchRow;
            connect(control, &OptionSwitchRow::switched, this, [this, row](bool isOn) { emit switched(row, isOn); });
            return control;
        },
        [](OptionSwitchRow* control, const HardwareOptionRow& row) {
            control->show(row.title, row.isOn, row.isEnabled, row.explanation);
        }));
}
