#pragma once

#include "ui/overlays/overlay_host.h"
#include "ui/theme/fonts.h"

#include <QDeadlineTimer>

#include <chrono>
#include <functional>

class NoticeCross;
class QHBoxLayout;

struct NoticeOptions {
    QColor background, text;
    int mostWidth;
    OverlayHost::Place place = OverlayHost::Place::toast; // at the upper edge; a snack bar at the lower one
    bool isFailure = false;
    std::chrono::milliseconds duration{0}; // 0: as long as its message takes to read
};

// The box of a toast or a snack bar. How long it stays follows one rule: as long as its message takes to read, unless
// the next one takes its place. What tells a failure is never taken away before it can have been read, so the next one
// stands beside it; and it stays on until the member goes on: begins something else, or leaves the page or dialog that
// was in front when it came. It ends at once when he closes it or does the same again.
class Notice : public QWidget, public ColorSource {
public:
    Notice(const QString& message, const NoticeOptions& options);
    ~Notice() override;

    void addIcon(const QString& name);
    void addMessage(Weight weight, int lines);
    void addAction(const QString& label, std::function<void()> run);
    void stand(OverlayHost& host, const QWidget& context); // and is said aloud

    const QString& message() const { return message_; }
    bool isFailure() const { return options_.isFailure; }
    bool isLasting() const { return isFailure() && !isLeaving_; }
    const QWidget* teller() const { return teller_; }
    bool isInFront() const; // nothing was opened since it came
    void letGo(); // as soon as it can have been read
    void end(); // at once

    const UiColors& colors() const override { return colors_; }
    static QList<Notice*> shownIn(const QWidget& context); // the uppermost last

protected:
    bool eventFilter(QObject* front, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void leaveWithFrontOf(const QWidget& context);
    void place();
    QRect freePlace(QSize size);
    QRect besideOthers(QRect box) const;
    struct Pressable {
        QRect seen; // as far as it is in sight
        int area; // of the whole
    };
    QList<Pressable> pressables() const; // on the page or dialog in front
    static int countUnder(QRect place, const QList<Pressable>& pressables);

    QString message_;
    NoticeOptions options_;
    UiColors colors_;
    QHBoxLayout* content_;
    QDeadlineTimer read_;
    bool isLeaving_ = false;
    QPointer<NoticeCross> cross_; // of a failure
    QPointer<const QWidget> teller_;
    QPointer<OverlayLayer> below_; // that was open when it came
    int spot_ = 0; // where it stands: it goes back to the middle for nobody
};
