#pragma once

#include "editing/position_facts.h"

#include <QSet>
#include <QWidget>

QString titleOf(SpecStep step); // "Каркас"

// The three steps of the specification, of which one is open.
class SpecificationStepBar : public QWidget {
    Q_OBJECT

public:
    explicit SpecificationStepBar(QWidget* parent = nullptr);

    void show(SpecStep current, const QSet<SpecStep>& disabledSteps);
    using QWidget::show;

signals:
    void selected(SpecStep step); // also the current one

private:
    class Tab;
    QList<Tab*> tabs_;
};
