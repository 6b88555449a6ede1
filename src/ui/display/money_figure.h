#pragma once

#include <QWidget>

class ElidedLabel;

// A caption and an amount in roubles. Only one that is emphasised warns when it is below zero.
class MoneyFigure : public QWidget {
    Q_OBJECT

public:
    MoneyFigure(const QString& caption, double roubles, bool isEmphasised = false, QWidget* parent = nullptr);
    void setAmount(double roubles);

private:
    ElidedLabel* amount_;
    bool isEmphasised_;
};

// The wide form for summaries, 180 px; it warns of every amount below zero.
class MoneyColumn : public QWidget {
    Q_OBJECT

public:
    MoneyColumn(const QString& caption, double roubles, bool isEmphasised = false, QWidget* parent = nullptr);
    void setAmount(double roubles);

private:
    ElidedLabel* amount_;
};
