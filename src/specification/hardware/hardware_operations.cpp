#include "specification/hardware/hardware_operations.h"

#include "construction/edits/door_hardware_edits.h"
#include "construction/edits/hardware_option_rows.h"
#include "specification/hardware/hardware_section_model.h"

using namespace Qt::StringLiterals;

HardwareOperations::HardwareOperations(EditedPosition& position, QObject* parent) : QObject(parent), position_(position)
{
}

void HardwareOperations::edit(const Change& change)
{
    const HardwareOffer offer = hardwareOfferOf(position_.facts());
    const bool isChanged = position_.store().edit(
        u"Изменение фурнитуры"_s, [&](Construction construction) { return change(std::move(construction), offer); });
    if (!isChanged)
        return;
    SpecProgress progress = position_.facts().progress;
    progress.isHardwareConfirmed = true;
    position_.setProgress(progress);
}

void HardwareOperations::exchange(const Change& change, const QString& pressed)
{
    const std::optional<HardwareSelection> before = position_.facts().construction().hardwareSelection;
    edit(change);
    const std::optional<HardwareSelection>& now = position_.store().construction().hardwareSelection;
    if (!before || !now)
        return;
    QStringList others = optionsLeftOut(*before, *now);
    others.removeAll(pressed);
    position_.tellSwitchedOff(others);
}

void HardwareOperations::setHardwareSelectionMode(HardwareSelectionMode mode)
{
    edit([&](Construction construction, const HardwareOffer& offer) {
        if (mode == HardwareSelectionMode::withoutHardware)
            return setWithoutHardware(std::move(construction));
        construction = setAutomaticHardware(std::move(construction), offer);
        if (mode == HardwareSelectionMode::deferSelection)
            construction.hardwareSelection.reset();
        return construction;
    });
}

void HardwareOperations::chooseSystem(const QString& code)
{
    if (code == withoutHardwareCode)
        return setHardwareSelectionMode(HardwareSelectionMode::withoutHardware);
    const PositionFacts& facts = position_.facts();
    const QString current = normalizeHardwareSelection(facts.construction(), hardwareOfferOf(facts)).systemCode;
    if (hardwareSelectionMode(facts) == HardwareSelectionMode::accado && code == current)
        return;
    exchange([&](Construction construction, const HardwareOffer& offer) {
        return setHardwareSystem(std::move(construction), offer, code);
    });
}

void HardwareOperations::setHandleMode(HardwareHandleMode mode)
{
    exchange([&](Construction construction, const HardwareOffer& offer) {
        return ::setHandleMode(std::move(construction), offer, mode);
    });
}

void HardwareOperations::setShtulpPassiveStrategy(HardwareShtulpPassiveStrategy strategy)
{
    edit([&](Construction construction, const HardwareOffer& offer) {
        return ::setShtulpPassiveStrategy(std::move(construction), offer, strategy);
    });
}

void HardwareOperations::setOption(const HardwareOptionRow& row, bool isOn)
{
    exchange([&](Construction construction,
                 const HardwareOffer& offer) { return setHardwareOption(std::move(construction), offer, row, isOn); },
        row.title);
}

void HardwareOperations::setHingeCoverFinish(const QString& code)
{
    edit([&](Construction construction, const HardwareOffer& offer) {
        return ::setHingeCoverFinish(std::move(construction), offer, code);
    });
}

void HardwareOperations::setPatioEnabled(bool isOn)
{
    const QJsonObject preview = objectOf(currentOpeningApplicability(position_.facts()), u"patio_slide");
    edit([&](Construction construction, const HardwareOffer& offer) {
        return ::setPatioEnabled(std::move(construction), offer, preview, isOn);
    });
}

void HardwareOperations::retryHardwarePreview()
{
    position_.previews().retry();
}

void HardwareOperations::reloadCatalogs()
{
    position_.production().retry();
}

void HardwareOperations::pickDoorComponent(const QJsonObject& entry)
{
    edit([&](Construction construction, const HardwareOffer&) {
        return ::pickDoorComponent(std::move(construction), entry);
    });
}

void HardwareOperations::removeDoorComponents(const QStringList& keys)
{
    edit([&](Construction construction, const HardwareOffer&) {
        for (const QString& key : keys)
            construction = removeDoorComponent(std::move(construction), key);
        return construction;
    });
}

void HardwareOperations::setDoorComponentQuantity(const QString& key, double quantity)
{
    edit([&](Construction construction, const HardwareOffer&) {
        return ::setDoorComponentQuantity(std::move(construction), key, quantity);
    });
}

void HardwareOperations::setHingePlacement(const QString& key, const HingePlacement& placement)
{
    edit([&](Construction construction, const HardwareOffer&) {
        return ::setHingePlacement(std::move(construction), key, placement);
    });
}
