#pragma once

#include <QDate>
#include <QWidget>

// One month from Monday to Sunday, in which a day or a period is chosen.
class MonthView : public QWidget {
    Q_OBJECT

public:
    static constexpr int usualCell = 40; // px of a day; 32 where room is short
    explicit MonthView(int cell = usualCell, QWidget* parent = nullptr);

    void setBounds(QDate first, QDate last);
    void setMonth(QDate anyDay);
    void setPeriod(QDate from, QDate to); // the same day twice for a single one
    QDate month() const { return month_; }
    void setFocusDay(QDate day); // where the arrow keys are

    QSize sizeHint() const override;

signals:
    void dayPressed(QDate day);
    void dayWanted(QDate day); // the arrow keys lead into another month

protected:
    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    QDate dayAt(const QPointF& point) const;
    QRectF placeOf(QDate day) const;
    bool isOffered(QDate day) const { return day >= first_ && day <= last_; }
    void drawPeriod(QPainter& painter) const;
    void drawDay(QPainter& painter, QDate day) const;

    int cell_, names_; // px of a day, and of the weekdays above
    QDate month_; // its first day
    QDate first_, last_, from_, to_;
    QDate focusDay_, hoveredDay_;
};
