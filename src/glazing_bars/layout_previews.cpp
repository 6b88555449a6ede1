#include "glazing_bars/layout_previews.h"

#include "core/busy.h"
#include "glazing_bars/layout_requests.h"

LayoutPreviews::LayoutPreviews(ApiClient& api, QString orderId, Adopt adopt)
    : api_(api), orderId_(std::move(orderId)), adopt_(std::move(adopt))
{
    due_.setSingleShot(true);
    connect(&due_, &QTimer::timeout, this, [this] {
        if (!asking_ || asking_->isReady())
            asking_ = ask();
    });
}

void LayoutPreviews::scheduleLayoutPreview(const std::optional<LayoutRequest>& wanted)
{
    if (wanted == wanted_)
        return;
    wanted_ = wanted;
    isForced_ = false;
    errorText_.clear();
    due_.stop();
    if (wanted && !isVerified(*wanted))
        due_.start(pause);
    touch();
}

Task<bool> LayoutPreviews::requestLayoutPreview(LayoutRequest wanted, bool isForced)
{
    wanted_ = wanted;
    isForced_ = isForced;
    errorText_.clear();
    due_.stop();
    if (!asking_ || asking_->isReady())
        asking_ = ask();
    const Task<> asking = *asking_; // goes on until the newest wish has its answer
    co_await asking;
    co_return errorText_.isEmpty() && wanted_&& isVerified(*wanted_);
}

Task<> LayoutPreviews::ask()
{
    isAsking_ = true;
    touch();
    const BusyGuard asking(this, [this] {
        isAsking_ = false;
        touch();
    });
    while (wanted_ && !due_.isActive() && errorText_.isEmpty() && (isForced_ || !isVerified(*wanted_))) {
        const LayoutRequest request = *wanted_;
        isForced_ = false;
        try {
            const LayoutResult result = co_await postLayoutPreview(api_, orderId_, request.body);
            if (wanted_ == request) {
                wanted_ = adopt_(result);
                verified_ = VerifiedLayout{*wanted_, result};
                touch();
            }
        } catch (const std::exception& failure) {
            if (wanted_ == request)
                errorText_ = failureText(failure);
        }
    }
}
