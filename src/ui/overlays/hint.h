#pragma once

#include <QObject>
#include <QPointer>
#include <QRect>
#include <QTimer>

#include <chrono>

class QWidget;

// A short explanation that shows while the pointer rests on the widget, also on a disabled one. Plain text.
void setHint(QWidget* widget, const QString& text);
QString hintOf(const QWidget* widget);

// The same for something painted: `place` is its part of the widget. It goes when the pointer leaves that part.
void showHint(QWidget* widget, const QRect& place, const QString& text);

// The longer explanation of an option row, which comes right of the row's visible content after the pointer has
// rested on it for a while. It belongs to the control.
class HoverHint : public QObject {
    Q_OBJECT

public:
    static inline std::chrono::milliseconds delay{1200}; // a test shortens it

    // The width of the visible content counts from the control's left edge.
    HoverHint(QWidget* control, const QString& message, int anchorWidth);
    ~HoverHint() override;

    void setMessage(const QString& message) { message_ = message; }
    void setAnchorWidth(int width) { anchorWidth_ = width; }

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    void show();
    void hide();

    QWidget* control_;
    QString message_;
    int anchorWidth_;
    QTimer timer_;
    QPointer<QWidget> box_;
    QPoint shownUnder_; // where the pointer was then
};

// Where a hint of the first kind goes in a window of that size; its height follows from the text.
struct HoverHintPlace {
    int left;
    int top;
    int width;
};
HoverHintPlace hoverHintPlace(QPoint control, int anchorWidth, QSize window);
