#pragma once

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

private:
    bool isTouched_ = false;
};
