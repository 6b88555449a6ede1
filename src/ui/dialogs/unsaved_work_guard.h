#pragma once

#include "core/task.h"

#include <QWidget>

class ApiClient;
class Dialog;

// Nothing that somebody typed or just sent ends without a word: it asks before the window closes, before the member
// signs out, and before the computer is shut down.
class UnsavedWorkGuard : public QObject {
    Q_OBJECT

public:
    UnsavedWorkGuard(QWidget& window, ApiClient& api); // make it after whatever else acts on the closing

    // Waits for the answers to what is being written, then asks when there is still something to lose. False: the
    // member stays. `deed` is what he is about to do: "Выйти".
    Task<bool> confirmEnd(QString deed);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QList<Dialog*> openDialogs() const;
    bool hasUnsavedWork() const;
    bool isSaving() const;
    Task<bool> finishSaving();
    Task<bool> confirmEndWhileSaving(QString deed);
    Task<> closeWhenSure();

    QWidget& window_;
    ApiClient& api_;
    bool isAsking_ = false;
    bool isSure_ = false;
};
