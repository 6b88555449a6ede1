#pragma once

#include "specification/status/specification_summary.h"

#include <QWidget>

class ElidedLabel;
class IconView;
class KeyedRows;

// "Предпросмотр позиции": what has been chosen so far, and what still has to be.
class PositionPreviewPanel : public QWidget {
    Q_OBJECT

public:
    explicit PositionPreviewPanel(QWidget* parent = nullptr);

    void show(const SpecificationSummary& summary);
    using QWidget::show;

signals:
    void stepPressed(SpecStep step, const QString& place); // an element of the step, or empty

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    SpecificationSummary shown_;
    IconView* icon_;
    ElidedLabel* summary_;
    KeyedRows* rows_;
};
