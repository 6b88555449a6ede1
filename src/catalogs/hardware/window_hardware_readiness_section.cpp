#include "catalogs/hardware/window_hardware_readiness_section.h"

#include "catalog_data/hardware_systems.h"
#include "catalogs/commissioning/commissioning_dialog.h"
#include "catalogs/hardware/window_hardware_readiness_row.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"
#include "ui/pages/load_view.h"

#include <QShowEvent>

using namespace Qt::StringLiterals;

WindowHardwareReadinessSection::WindowHardwareReadinessSection(const Services& services, const QString& productionId)
    : services_(services), state_(services.api, productionId), rows_(new KeyedRows({.gap = 12})),
      view_(new LoadView(rows_, Reload::keepsContentUntilFailure))
{
    columnIn(this)->addWidget(view_);
    connect(view_, &LoadView::retried, &state_, &WindowHardwareReadinessState::loadProductionHardwareSettings);
    connect(&state_, &WindowHardwareReadinessState::changed, this, &WindowHardwareReadinessSection::refresh);
}

void WindowHardwareReadinessSection::showEvent(QShowEvent* event)
{
    if (!event->spontaneous())
        state_.readAgain();
    QWidget::showEvent(event);
}

WindowHardwareReadinessRow* WindowHardwareReadinessSection::buildRow(const QString& id)
{
    auto* row = new WindowHardwareReadinessRow;
    connect(row, &WindowHardwareReadinessRow::commissioningWanted, this, [this, id] { openCommissioningDialog(id); });
    return row;
}

void WindowHardwareReadinessSection::refresh()
{
    if (state_.productionId().isEmpty())
        view_->setEmpty({.icon = u"factory"_s,
            .title = u"Нет активных производств"_s,
            .text = u"Сначала нужно активное производство, затем можно включать фурнитуру."_s});
    else
        view_->setEmpty({.icon = u"settings_input_component"_s,
            .title = u"Нет включённых оконных систем фурнитуры"_s,
            .text = u"Включите нужную систему в справочниках — после этого она появится здесь."_s});
    rows_->show(rowsOf(
        state_.entries(), &hardwareSystemIdOfEntry,
        [this](const QJsonObject& entry) { return buildRow(hardwareSystemIdOfEntry(entry)); },
        [this](WindowHardwareReadinessRow* row, const QJsonObject& entry) {
            row->refresh(entry, state_.productionHardwareStatusOf(entry));
        }));
    view_->show(state_.isLoading(), state_.errorText(), state_.entries().isEmpty());
}

Task<> WindowHardwareReadinessSection::openCommissioningDialog(QString id)
{
    const QJsonObject entry = hardwareEntryWithId(state_.entries(), id);
    if (id.isEmpty() || !co_await showCommissioningDialog(*this, services_, state_.productionId(), entry))
        co_return;
    co_await state_.loadProductionHardwareSettings();
    emit commissioned();
}
