#pragma once

#include <QWidget>

class ElidedLabel;
class KeyedRows;
class QJsonObject;

// The connectors that join a threshold with its frame.
class ThresholdConnectorList : public QWidget {
    Q_OBJECT

public:
    ThresholdConnectorList();
    void refresh(const QJsonObject& variant, bool isPriced); // an empty one: none is chosen

private:
    ElidedLabel* missing_;
    KeyedRows* rows_;
};
