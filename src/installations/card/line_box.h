#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class IconButton;
class IconView;
struct InstallationLine;
struct TableButton;

// A work or material of an installation where there is no room for a table.
class LineBox : public Card {
    Q_OBJECT

public:
    explicit LineBox(const QList<TableButton>& actions);

    void refresh(const InstallationLine& line, const QList<TableButton>& actions);

signals:
    void actionWanted(const QString& name); // that of its button

private:
    IconView* icon_;
    ElidedLabel *name_, *detail_;
    QList<IconButton*> buttons_;
};
