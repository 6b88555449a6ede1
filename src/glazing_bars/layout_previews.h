#pragma once

#include "core/state.h"
#include "core/task.h"
#include "glazing_bars/layout_result.h"

#include <QTimer>

class ApiClient;

// Asks the server for layouts, one at a time: the newest wish is asked next, once the member has paused. The last
// answer is kept, so that a change that is taken back needs no request.
class LayoutPreviews : public State {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds pause{100};
    // Takes over what the server has chosen, and answers the request as it then reads: that is the one which is
    // answered. Otherwise every change would be asked twice.
    using Adopt = std::function<LayoutRequest(const LayoutResult&)>;

    LayoutPreviews(ApiClient& api, QString orderId, Adopt adopt);

    // After every change. Nothing: no layout is wanted, and an answer that is under way is dropped.
    void scheduleLayoutPreview(const std::optional<LayoutRequest>& wanted);
    // At once: before a layout is applied, and when the member asks. True: the answer to it is the verified layout.
    Task<bool> requestLayoutPreview(LayoutRequest wanted, bool isForced = false);

    const std::optional<VerifiedLayout>& verified() const { return verified_; }
    bool isVerified(const LayoutRequest& request) const { return verified_ && verified_->request == request; }
    bool isPending() const { return due_.isActive() || isAsking_; } // an answer is coming
    const QString& errorText() const { return errorText_; } // why the wanted layout has no answer

private:
    Task<> ask();

    ApiClient& api_;
    QString orderId_;
    Adopt adopt_;
    std::optional<LayoutRequest> wanted_;
    std::optional<VerifiedLayout> verified_;
    QString errorText_;
    QTimer due_;
    std::optional<Task<>> asking_;
    bool isAsking_ = false;
    bool isForced_ = false; // the wanted one is asked although its answer is known
};
