#pragma once

#include <QDate>
#include <QWidget>

class ElidedLabel;

// The selected day above its installations.
class DayHeading : public QWidget {
    Q_OBJECT

public:
    DayHeading();
    void show(QDate day, const QString& countText);
    using QWidget::show;

private:
    ElidedLabel *day_, *count_;
};
