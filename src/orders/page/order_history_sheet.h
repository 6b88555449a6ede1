#pragma once

#include <QString>

class ApiClient;
class QWidget;

// Who changed what in an order, over the lower part of the screen.
void openOrderHistorySheet(QWidget& screen, ApiClient& api, const QString& orderId);
