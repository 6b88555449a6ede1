#pragma once

#include "construction/construction.h"
#include "construction/production_data.h"

// The hardware of a door: one card for each kind of part, four of which every door needs.

using DoorSlot = DoorHardwarePresentationSlot;

struct DoorHardwareSlotSpec {
    DoorSlot slot;
    QString title;
    QString noun; // "нужно выбрать: ручка"
    QString placeholder;
    QString icon;
    bool isRequired;
};
const QList<DoorHardwareSlotSpec>& doorHardwareSlotSpecs(); // as the cards stand
QString nameOf(DoorSlot slot); // "handle"

struct DoorSlotModel {
    DoorHardwareSlotSpec spec;
    QList<QJsonObject> offered; // by the production's catalog
    QStringList chosenKeys;
    QStringList chosenIds;
    QString status; // what is chosen, or that nothing is
    QString details;
    QString invalidMessage; // what was chosen does not do
    std::optional<DoorHardwareComponent> hinges;
    bool isEditable = true;

    bool isChosen() const { return !chosenKeys.isEmpty(); }
    bool isInvalid() const { return !invalidMessage.isEmpty(); }
};

struct DoorHardwareModel {
    bool isLoading = false;
    QString error;
    bool isCatalogEmpty = false;
    bool hasChosen = false;
    QStringList missing; // nouns of what still has to be chosen
    QList<DoorSlotModel> cards;
};
DoorHardwareModel doorHardwareModel(const Construction& construction, const Loaded<QList<QJsonObject>>& catalog);

QMap<DoorSlot, QList<DoorHardwareComponent>> doorComponentsByCategory(const QList<DoorHardwareComponent>& chosen);
QList<DoorSlot> missingRequiredDoorCategories(const QList<DoorHardwareComponent>& chosen);
bool slotAcceptsComponent(DoorSlot slot, const DoorHardwareComponent& component);

QString formatDoorNumber(const QJsonValue& number); // "1" for none
