#include "editing/live_preview.h"

#include "api/api_reply.h"
#include "core/clock.h"

static bool haveSameSashes(const Construction& one, const Construction& other)
{
    return one.width == other.width && one.height == other.height && one.outerShape == other.outerShape
        && one.rootSection == other.rootSection && one.profileSnapshot == other.profileSnapshot
        && one.doorThreshold == other.doorThreshold;
}

LivePreview::LivePreview(Send send, QObject* parent) : QObject(parent), send_(std::move(send))
{
    quiet_.setSingleShot(true);
    connect(&quiet_, &QTimer::timeout, this, [this] { this->send(); });
}

// Whatever is under way answers an older question from now on. It must not hold up the next one, or a save.
void LivePreview::expect(const std::optional<PreviewQuestion>& question)
{
    asker_.reset();
    quiet_.stop();
    asked_ = question;
    error_.clear();
    isLoading_ = true;
}

void LivePreview::ask(const PreviewQuestion& question, std::chrono::milliseconds pause)
{
    if (asked_ == question)
        return;
    expect(question);
    if (answered_ && answered_->place != question.place)
        answered_.reset(); // other rules: not even the sizes hold
    if (answered_ == question && answeredAt_.isValid())
        isLoading_ = false; // back where it was
    else if (pause.count() == 0)
        send();
    else
        quiet_.start(pause);
}

void LivePreview::wait()
{
    if (!isLoading_ || asked_)
        expect(std::nullopt);
}

void LivePreview::keep()
{
    isLoading_ &= asked_.has_value();
}

void LivePreview::clear()
{
    expect(std::nullopt);
    isLoading_ = false;
    answered_.reset();
    answer_ = {};
}

void LivePreview::answerHere(const PreviewQuestion& question, const QJsonObject& answer)
{
    if (answered_ == question && answer_ == answer && !isLoading_)
        return;
    expect(question);
    isLoading_ = false;
    answered_ = question;
    answer_ = answer;
    answeredAt_ = currentTime();
    emit answered();
}

void LivePreview::askAgain()
{
    expect(std::nullopt);
    answeredAt_ = {};
}

void LivePreview::renewIfOld()
{
    if (!error_.isEmpty() || (answered_ && !isYounger(answeredAt_, previewLifetime)))
        askAgain();
}

Task<> LivePreview::send()
{
    asker_ = std::make_unique<QObject>();
    const QPointer asker(asker_.get());
    const PreviewQuestion question = *asked_;
    QJsonObject answer;
    QString error;
    bool isRefused = false;
    try {
        answer = co_await send_(question, asker);
    } catch (const std::exception& failure) {
        error = failureText(failure);
        isRefused = isRefusedForGood(failure);
    }
    if (!asker)
        co_return;
    isLoading_ = false;
    error_ = error;
    isRefused_ = isRefused;
    if (error.isEmpty()) {
        answered_ = question;
        answer_ = answer;
        answeredAt_ = currentTime();
    }
    emit answered();
}

PreviewAnswer LivePreview::answerFor(const Construction& construction) const
{
    const Construction* subject = this->subject();
    return {.value = answer_,
        .isCurrent = subject && *subject == construction,
        .isForTheseSashes = subject && haveSameSashes(*subject, construction),
        .isLoading = isLoading_,
        .error = error_,
        .isRefused = isRefused_};
}

const Construction* LivePreview::subject() const
{
    return answered_ ? &answered_->construction : nullptr;
}
