#pragma once

#include "ui/navigation.h"

class QJsonObject;

// The profiles of one system. For now it says what will be here.
class SystemElementsScreen : public Page {
    Q_OBJECT

public:
    SystemElementsScreen(Navigation& navigation, const QJsonObject& system);
};
