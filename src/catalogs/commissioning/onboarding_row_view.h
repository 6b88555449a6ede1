#pragma once

#include "catalogs/commissioning/commissioning.h"

#include <QWidget>

#include <functional>

class ArticleDifferences;
class ElidedLabel;
class NumberField;
class QVBoxLayout;

// One decision: its field or card, and what helps to decide.
class OnboardingRowView : public QWidget {
    Q_OBJECT

public:
    explicit OnboardingRowView(const OnboardingRow& row, QWidget* parent = nullptr); // of one kind for good

    void refresh(const OnboardingRow& row);

signals:
    void decided(const QString& value);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    QWidget* build(const OnboardingRow& row);
    QWidget* buildChoice();
    QWidget* buildNumber(const OnboardingRow& row);
    QWidget* buildTick();
    QWidget* buildCard(RowKind kind);

    std::function<void(const OnboardingRow&)> refreshControl_;
    ArticleDifferences* differences_;
    ElidedLabel* note_;
    NumberField* number_ = nullptr;
    QString millimetres_; // that count, while the field holds something else
    QString before_; // counted when the field was entered
};
