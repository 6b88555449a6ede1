#include "administration/team/manager_order_access_card.h"

#include "ui/controls/button.h"
#include "ui/controls/radio_row.h"
#include "ui/display/busy_ring.h"
#include "ui/display/section_heading.h"
#include "ui/element_key.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QString describe(ManagerOrderAccessMode mode)
{
    switch (mode) {
    case ManagerOrderAccessMode::ownOnly:
        return u"Менеджер видит и изменяет только заказы, где он указан ответственным."_s;
    case ManagerOrderAccessMode::companyRead:
        return u"Менеджер видит заказы коллег, но не может изменять их."_s;
    case ManagerOrderAccessMode::companyEdit:
        return u"Менеджер может работать с заказами коллег в пределах своей роли."_s;
    }
    return {};
}

ManagerOrderAccessCard::ManagerOrderAccessCard()
    : Card({.padding = 16}), ring_(new BusyRing(18)),
      save_(new Button({.text = u"Сохранить"_s, .icon = u"save"_s, .kind = ButtonKind::filled}))
{
    setObjectName(u"manager-order-access-card"_s);
    QVBoxLayout* column = columnIn(this, 12);
    auto* heading = new SectionHeading(u"policy"_s, u"Доступ менеджеров к заказам коллег"_s,
        u"Старший менеджер и руководитель всегда имеют полный доступ к заказам компании."_s);
    heading->addTrailing(ring_);
    column->addWidget(heading);
    QVBoxLayout* modes = addColumn(column, 0);
    for (const ManagerOrderAccessMode mode : managerOrderAccessModes) {
        auto* row = new RadioRow({.text = labelOf(mode), .hint = describe(mode)});
        modes->addWidget(setElementKey(row, u"manager-order-access-"_s + codeOf(mode)));
        rows_.append(row);
        connect(row, &RadioRow::toggled, this, [this, mode](bool isChosen) {
            if (!isChosen)
                return;
            chosenMode_ = mode;
            refresh();
        });
    }
    column->addWidget(setElementKey(save_, u"save-manager-order-access"_s), 0, Qt::AlignRight);
    connect(save_, &Button::clicked, this, [this] { emit saveWanted(chosenMode_); });
    refresh();
}

void ManagerOrderAccessCard::set(ManagerOrderAccessMode mode, bool isSaving)
{
    isSaving_ = isSaving;
    if (!isSaving && std::exchange(mode_, mode) != mode)
        chosenMode_ = mode;
    refresh();
}

void ManagerOrderAccessCard::refresh()
{
    ring_->setVisible(isSaving_);
    for (qsizetype i = 0; i < rows_.size(); ++i) {
        if (managerOrderAccessModes[i] == chosenMode_)
            rows_[i]->setChecked(true); // which takes it from the other one
        rows_[i]->setEnabled(!isSaving_);
    }
    save_->setEnabled(!isSaving_ && chosenMode_ != mode_);
}
