#pragma once

#include "core/task.h"
#include "editing/position_facts.h"

#include <QTimer>

#include <chrono>

inline std::chrono::milliseconds previewPause{300}; // of quiet before a question; tests shorten it
inline std::chrono::milliseconds previewLifetime{5 * 60 * 1000}; // older answers are renewed when their module opens

// What is asked about a construction. Equal questions have the same answer.
struct PreviewQuestion {
    Construction construction;
    QJsonObject body; // the construction as the server reads it
    QString place; // the order or the production by whose rules it is judged
    int settingsVersion = 0;

    bool operator==(const PreviewQuestion&) const = default;
};

// One thing that the server says about a construction. Ask as often as you like: a question goes out after a moment of
// quiet, and only when it is another one than the last. The last answer stays until the next one comes.
class LivePreview : public QObject {
    Q_OBJECT

public:
    // `asker` goes when the answer is no longer wanted.
    using Send = std::function<Task<QJsonObject>(const PreviewQuestion&, const QObject* asker)>;

    explicit LivePreview(Send send, QObject* parent = nullptr);

    void ask(const PreviewQuestion& question, std::chrono::milliseconds pause = previewPause);
    void wait(); // the construction is not complete yet, the question follows
    void keep(); // nobody needs a newer answer; what is under way may still come
    void clear();
    void answerHere(const PreviewQuestion& question, const QJsonObject& answer); // one that needs no server
    void askAgain(); // the next question goes out, whatever it is
    void renewIfOld();

    PreviewAnswer answerFor(const Construction& construction) const;
    const Construction* subject() const; // what the answer is about, or null

signals:
    void answered(); // or failed

private:
    void expect(const std::optional<PreviewQuestion>& question);
    Task<> send();

    Send send_;
    QTimer quiet_;
    std::optional<PreviewQuestion> asked_; // last, whatever came of it
    std::optional<PreviewQuestion> answered_;
    QJsonObject answer_;
    QDateTime answeredAt_;
    bool isLoading_ = false;
    QString error_;
    bool isRefused_ = false;
    std::unique_ptr<QObject> asker_; // of the question under way
};
