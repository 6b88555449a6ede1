#pragma once

#include <QIODevice>

#include <algorithm>

// A request body that can be read only once. Qt repeats a request whose connection broke, also a POST: one click would
// make two orders. The request needs DoNotBufferUploadDataAttribute and a ContentLengthHeader.
class SentOnce : public QIODevice {
public:
    explicit SentOnce(QByteArray body, QObject* parent = nullptr) : QIODevice(parent), rest_(std::move(body))
    {
        open(ReadOnly | Unbuffered);
    }
    bool isSequential() const override { return true; }
    bool reset() override { return false; }
    qint64 bytesAvailable() const override { return rest_.size(); }

protected:
    qint64 readData(char* to, qint64 most) override
    {
        const QByteArray part = rest_.left(most);
        rest_.remove(0, part.size());
        return part.isEmpty() ? -1 : std::copy(part.begin(), part.end(), to) - to;
    }
    qint64 writeData(const char*, qint64) override { return -1; }

private:
    QByteArray rest_;
};
