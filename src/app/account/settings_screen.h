#pragma once

#include "ui/navigation.h"
#include "ui/services.h"

class ElidedLabel;
class ListRow;
struct ListRowOptions;
class ThemeTile;

// The member's choice of colours, and the way to everything that is set rarely.
class SettingsScreen : public Page {
    Q_OBJECT

public:
    explicit SettingsScreen(const Services& services, QWidget* parent = nullptr);

private:
    QWidget* buildThemes();
    QWidget* buildEntries();
    QWidget* buildCompany();
    ListRow* entry(ListRowOptions look, const QString& location);
    void refresh();

    Services services_;
    QList<ThemeTile*> tiles_;
    QWidget* company_;
    ElidedLabel* companyName_;
    ListRow* design_;
    ListRow* team_;
};
