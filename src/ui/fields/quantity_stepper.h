#pragma once

#include <QWidget>

class ElidedLabel;
class IconButton;

enum class StepperLook { card, row }; // with the unit below the number, or beside it

// Minus, "3 шт", plus. It only asks; whoever owns the number sets it.
class QuantityStepper : public QWidget {
    Q_OBJECT

public:
    static constexpr int least = 1, most = 99;

    explicit QuantityStepper(StepperLook look = StepperLook::row, QWidget* parent = nullptr);

    void set(int quantity, bool isReadOnly = false);
    void setSubject(const QString& subject); // whose number it is, for who only hears it: "Позиция 2"
    void setHints(const QString& less, const QString& more); // of the buttons, where "количество" would not do

signals:
    void wanted(int quantity); // never outside the bounds

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    IconButton *minus_, *plus_;
    ElidedLabel* number_;
    StepperLook look_;
    QString subject_;
    int quantity_ = least;
};
