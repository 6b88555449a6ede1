#pragma once

#include "api/api_reply.h"
#include "core/busy.h"
#include "core/state.h"

#include <QDateTime>
#include <QTimer>

// What the server has just prepared may be confirmed for this long at least, whatever the clock of this computer says.
// A token that is over all the same is refused. Tests shorten it.
inline std::chrono::milliseconds leastTimeToConfirm{std::chrono::minutes(5)};

// What became of a write that the member has confirmed.
enum class ConfirmationStage {
    none, // nothing is prepared
    ready, // prepared: it may be confirmed until it expires
    expired, // its time is over, or it was refused: it has to be prepared anew
    unanswered // it was sent and may have been done: only the very same may be sent again, for however long
};

// What the member reads then.
inline const QString unansweredMessage = QStringLiteral("Заказ не подтверждён. Если сеть прервалась, повторите этой же "
                                                        "кнопкой: защита от дублей сохранит один результат.");

// One write that is prepared first and done only when the member confirms it: a new order, or a new position. Its key
// makes the server do it once, however often it is sent, so nothing may change the key between a confirm that got lost
// and the server's answer to it.
//
//     std::optional<Result> result = co_await confirmation_.send<Result>(
//         [=](QString token) { return postConfirm(api, request, token); });
class OrderConfirmation : public State {
    Q_OBJECT

public:
    explicit OrderConfirmation(QObject* parent = nullptr);

    const QString& key() const { return key_; }
    void renewKey(); // for other data. Nothing happens while it is open

    void hold(const QString& token, const QDateTime& expiresAt); // the server has prepared it
    void drop(); // back to before that. Nothing happens while it is open
    void expire(); // what it was prepared for has changed. Nothing happens once it was sent

    ConfirmationStage stage() const { return stage_; }
    bool isSending() const { return isSending_; }
    // It was sent, and nobody knows whether it was done: nothing else may be offered or sent.
    bool isOpen() const { return stage_ == ConfirmationStage::unanswered; }
    bool mayBeSent() const { return !isSending_ && (stage_ == ConfirmationStage::ready || isOpen()); }
    bool isRefused() const { return refusal_.has_value(); } // by the last answer: it was not done
    const std::optional<ApiException>& refusal() const { return refusal_; } // that answer

    // Sends the confirm. Nothing: it failed, and the above say how.
    template <typename Result, typename Send> Task<std::optional<Result>> send(Send confirm)
    {
        checkExpiry();
        if (!mayBeSent())
            co_return std::nullopt;
        const bool wasOpen = isOpen();
        stage_ = ConfirmationStage::unanswered; // until the server says otherwise
        isSending_ = true;
        refusal_.reset();
        touch();
        const BusyGuard sending(this, [this] {
            isSending_ = false;
            checkExpiry();
            touch();
        });
        try {
            const Result result = co_await confirm(token_);
            stage_ = ConfirmationStage::none;
            co_return result;
        } catch (const std::exception& failure) {
            if (isRefusal(failure, wasOpen)) {
                refusal_ = static_cast<const ApiException&>(failure);
                stage_ = ConfirmationStage::expired;
            }
        }
        co_return std::nullopt;
    }

private:
    static bool isRefusal(const std::exception& failure, bool isRepeated);
    void enter(ConfirmationStage stage);
    void checkExpiry();

    QString key_, token_;
    QDateTime expiresAt_;
    ConfirmationStage stage_ = ConfirmationStage::none;
    bool isSending_ = false;
    std::optional<ApiException> refusal_;
    QTimer expiry_;
};
