#pragma once

#include "core/busy.h"

#include <QObject>

#include <utility>

// The base of every busy state. However many values an action touches, `changed` comes once, from the event loop,
// after `settle` has brought into step what follows from them.
class State : public QObject {
    Q_OBJECT

public:
    using QObject::QObject;

signals:
    void changed();

protected:
    void touch()
    {
        if (std::exchange(isTouched_, true))
            return;
        QMetaObject::invokeMethod(
            this,
            [this] {
                settle();
                isTouched_ = false;
                emit changed();
            },
            Qt::QueuedConnection);
    }
    virtual void settle() { }

    // Sets a mark of this state, and takes it back on every path out of a coroutine. Both are seen.
    //
    //     const BusyGuard saving = marked(isSaving_);
    [[nodiscard]] BusyGuard marked(bool& flag)
    {
        flag = true;
        touch();
        return {this, [this, &flag] {
                    flag = false;
                    touch();
                }};
    }
    [[nodiscard]] BusyGuard marked(BusyIds& ids, const QString& id)
    {
        ids.insert(id);
        touch();
        return {this, [this, &ids, id] {
                    ids.remove(id);
                    touch();
                }};
    }

private:
    bool isTouched_ = false;
};
