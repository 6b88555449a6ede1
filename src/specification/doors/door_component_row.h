#pragma once

#include "ui/controls/card.h"

#include <QJsonObject>

QString supplierInitials(const QString& supplier); // "SUP" for a blank name

// Who sells a part: a known mark, or the first letters of the name.
class DoorSupplierLogo : public QWidget {
    Q_OBJECT

public:
    explicit DoorSupplierLogo(const QString& supplier, QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString text_;
    bool isMark_;
};

// One part of a door in the list from which it is picked.
class DoorComponentRow : public Card {
    Q_OBJECT

public:
    DoorComponentRow(const QJsonObject& component, bool isChosen, QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    bool isChosen_;
};
