#pragma once

#include "core/task.h"
#include "ui/dialogs/dialog.h"

#include <QJsonObject>

class ApiClient;

enum class GlassUsageDialogResult { disable };

Task<QJsonObject> startGlassUsageLoad(ApiClient& api, QString fillingId);

// The orders that a filling stands in, and the way to take it out of the constructor without harm to them.
class FillingUsageDialog : public DialogOf<GlassUsageDialogResult> {
    Q_OBJECT

public:
    FillingUsageDialog(const QJsonObject& filling, Task<QJsonObject> usage);

private:
    Task<> load(Task<QJsonObject> usage);
    void showUsage(const QJsonObject& usage);

    bool isActive_;
    QWidget* waiting_;
};

QString fillingUsageLabel(const QJsonObject& filling); // "4М1-16-4М1, 24 мм"
