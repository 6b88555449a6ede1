#pragma once

#include <QStringList>

class QSettings;

// The fillings that were chosen last on this computer, the newest first.
class RecentFillings {
public:
    explicit RecentFillings(QSettings* preferences = nullptr); // without any they last as long as the screen

    const QStringList& ids() const { return ids_; }
    void rememberRecentGlassType(const QString& id);

private:
    QSettings* preferences_;
    QStringList ids_;
};
