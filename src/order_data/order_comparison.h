#pragma once

#include <QJsonObject>

#include <optional>

// What the page holds of an order, or what the server says of it, around one position.
struct OrderView {
    QJsonObject order;
    std::optional<QJsonObject> item = {};
    std::optional<QJsonObject> assemblyGroup = {};
};

// Whether the page has to load the order again after the position editor was closed without a save.
bool orderChangedSinceEditorOpened(const OrderView& shown, const OrderView& fresh);
