#pragma once

#include "ui/controls/card.h"
#include "ui/display/status_chip.h"
#include "ui/lists/table_cells.h"

#include <QJsonObject>

class ElidedLabel;
class IconButton;
class QHBoxLayout;

// An order of the archive in windows that are too narrow for the table.
class ArchiveCard : public Card {
    Q_OBJECT

public:
    ArchiveCard();

    void refresh(const QJsonObject& order, const QList<TableButton>& actions);

signals:
    void buttonPressed(const QString& name);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel *title_, *address_;
    StatusChip* status_;
    QHBoxLayout* actions_;
};

StatusChipOptions archiveStatusChip(const QJsonObject& order);
