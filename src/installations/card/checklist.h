#pragma once

#include "core/task.h"

#include <QWidget>

class ElidedLabel;
class IconButton;
class InstallationCardState;
class KeyedRows;

// The list that the installer ticks off. Its items are told by their place: some have no id.
class Checklist : public QWidget {
    Q_OBJECT

public:
    explicit Checklist(InstallationCardState& card);

    void refresh();

private:
    Task<> addChecklistItem();
    Task<> editChecklistItem(int index);
    void toggleChecklistItem(int index, bool isDone);
    void deleteChecklistItem(int index);
    void change(const std::function<void(QList<QJsonObject>& items)>& edit);

    InstallationCardState& card_;
    IconButton* add_;
    ElidedLabel* nothing_;
    KeyedRows* rows_;
};
