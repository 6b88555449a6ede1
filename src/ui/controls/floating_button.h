#pragma once

#include "ui/pressable.h"

// The button at the lower right edge of a page that makes something new. Lists below it leave `room` free at their end.
class FloatingButton : public Pressable {
    Q_OBJECT

public:
    static constexpr int room = 96;

    FloatingButton(QWidget* page, const QString& icon, const QString& text);

    void setLong(bool isLong); // with its text; a round one has it as a hint

    QSize sizeHint() const override;

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void place();

    QString icon_;
    bool isLong_ = true;
};
