#pragma once

#include "core/task.h"

#include <QWidget>

class ElidedLabel;
class IconButton;
class InstallationCardState;
class KeyedRows;

// The list that the installer ticks off.
class Checklist : public QWidget {
    Q_OBJECT

public:
    explicit Checklist(InstallationCardState& card);

    void refresh();

private:
    Task<> addChecklistItem();
    Task<> editChecklistItem(QJsonObject item);
    void toggleChecklistItem(const QJsonObject& item, bool isDone);
    void deleteChecklistItem(const QJsonObject& item);
    void change(const std::function<void(QList<QJsonObject>& items)>& edit);
    // The same for one item as it was shown: by now others may stand before it, or it has gone.
    void changeItem(
        const QJsonObject& item, const std::function<void(QList<QJsonObject>& items, qsizetype place)>& edit);

    InstallationCardState& card_;
    IconButton* add_;
    ElidedLabel* nothing_;
    KeyedRows* rows_;
};
