#include "finance/supplier_requests/supplier_request_bar.h"

#include "catalog_data/hardware_systems.h"
#include "finance/finance_screen_state.h"
#include "finance/supplier_requests/supplier_request.h"
#include "finance/supplier_requests/supplier_request_dialogs.h"
#include "ui/controls/button.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"

using namespace Qt::StringLiterals;

static QString selectedHardwareSystemLabel(const FinanceScreenState& state)
{
    const QJsonObject entry = hardwareEntryWithId(state.hardwareSystemsInScope(), state.choice().hardwareSystemId);
    return entry.isEmpty() ? u"—"_s : hardwareSystemLabel(entry);
}

SupplierRequestBar::SupplierRequestBar(FinanceScreenState& state)
    : Card({.padding = 12, .isTinted = true}), state_(state), found_(new ElidedLabel({}, {.weight = Weight::medium})),
      request_(new Button({.text = {}, .icon = u"description"_s}))
{
    QHBoxLayout* row = rowIn(this, 12);
    row->addWidget(found_, 1);
    row->addWidget(request_);
    connect(request_, &Button::clicked, this, &SupplierRequestBar::requestSupplierPrices);
    connect(&state, &FinanceScreenState::changed, this, &SupplierRequestBar::refresh);
    refresh();
}

void SupplierRequestBar::refresh()
{
    const FinanceChoice& choice = state_.choice();
    if (choice.tab != FinancePriceTab::hardware || choice.hardwareScope != FinanceHardwareScope::door)
        return;
    const bool hasSupplier = choice.hardwareSupplier != allHardwareSuppliers;
    const qsizetype count = state_.prices().shownRows().size();
    found_->setText(!hasSupplier ? u"Выберите поставщика"_s
            : count              ? u"В фильтре: "_s + positionCountNominative(count)
                                 : u"Нет позиций для запроса"_s);
    request_->setText(count ? u"Запросить "_s + positionCountAccusative(count) : u"Запрос цен"_s);
    // While they load, these are still the articles of the system before.
    request_->setEnabled(hasSupplier && count && !state_.isLoadingCoverage());
}

Task<> SupplierRequestBar::requestSupplierPrices()
{
    const QString system = selectedHardwareSystemLabel(state_);
    const auto articles = co_await openDialog(*this, new SupplierRequestDialog({state_.prices().shownRows(), system}));
    if (!articles || articles->isEmpty())
        co_return;
    const QString text = buildSupplierRequestText({*articles, system}, QDate::currentDate());
    if (co_await openDialog(*this, new SupplierRequestTextDialog(text)))
        state_.notices().tell(u"Текст запроса скопирован"_s);
}
