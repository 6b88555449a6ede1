/*
 * Lays out a prepared order in five titled sections, with a refusal above them and a remark below.
 * Each call of show() fills all of them anew, so a later answer replaces an earlier one. When the
 * preparation is not ready, the refusal lists the blockers, the remark is hidden and the sections
 * get empty lists.
 */
#include "assistant/order_actions/order_to_create.h"

#include "assistant/order_actions/dialog_section.h"
#include "assistant/order_actions/product_lines.h"
#include "core/text.h"
#include "ui/controls/note_box.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

OrderToCreate::OrderToCreate()
{
    auto* column = columnIn(this, 14);
    refusal_ = new NoteBox;
    column->addWidget(refusal_);
    client_ = new AiDialogSection(u"Клиент"_s);
    product_ = new AiDialogSection(u"Изделие"_s);
    price_ = new AiDialogSection(u"Предварительная цена"_s);
    limits_ = new AiDialogSection(u"Ограничения"_s);
    effect_ = new AiDialogSection(u"Что будет создано"_s);
    for (AiDialogSection* section : {client_, product_, price_, limits_, effect_})
        column->addWidget(section);
    note_ = noteLabel(u"Только эта кнопка создаёт данные. КП не выпускается автоматически."_s);
    column->addWidget(note_);
}

void OrderToCreate::show(const AiCreateOrderPreparation& preparation)
{
    const bool isReady = isCreateOrderPreparationReady(preparation);
    refusal_->set({.text = reasonLines(preparation.calculation.blockers),
        .title = u"Core больше не считает изделие готовым. Ничего не создано."_s,
        .tone = NoteTone::error});
    refusal_->setVisible(!isReady);
    note_->setVisible(isReady);
    // Lets texts through only for a ready preparation, so that a refused one does not look like an
    // order about to be created.
    const auto lines = [isReady](const QStringList& texts) { return isReady ? texts : QStringList(); };

    QStringList client{preparation.customer.name, preparation.customer.phone};
    if (preparation.customer.email)
        client << *preparation.customer.email;
    client_->setLines(lines(client));
    QStringList product;
    if (preparation.product)
        product = linesOfProduct(*preparation.product) << preparation.product->finishLabel;
    product_->setLines(lines(product));
    const auto& amount = preparation.calculation.amount;
    // Does not go through lines(): its argument would be built before isReady is asked, and that
    // would read an amount that may be absent.
    price_->setLines(amount && isReady ? QStringList{formatMoney(amount->totalPrice, 2, 2)} : QStringList());
    limits_->setLines(lines({u"Blockers отсутствуют; Core перепроверит данные при создании."_s}));
    effect_->setLines(lines({preparation.effect.message}));
}
