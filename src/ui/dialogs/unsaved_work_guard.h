#pragma once

#include "core/task.h"

#include <QWidget>

// Asks before the window closes over something unsaved in one of its dialogs or pages.
class UnsavedWorkGuard : public QObject {
    Q_OBJECT

public:
    explicit UnsavedWorkGuard(QWidget& window); // make it after whatever else acts on the closing

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    bool hasUnsavedWork() const;
    Task<> ask();

    QWidget& window_;
    bool isAsking_ = false;
    bool isSure_ = false;
};
