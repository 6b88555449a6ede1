#pragma once

#include "editing/position_facts.h"
#include "specification/constructor_colors.h"
#include "ui/display/wordmark.h"

class QBoxLayout;
class SidewaysRow;

// What the assistant's short form of the constructor tells about a position, and opens.
struct QuickEstimateCard {
    QString key; // "ai-quick-profile-card"
    QString title;
    SpecStep step = SpecStep::frame;
    QString value;
    std::optional<Brand> brand;
    QString brandKey;
    bool canOpen = false;
    bool isCurrent = false;

    bool operator==(const QuickEstimateCard&) const = default;
};
QList<QuickEstimateCard> buildQuickEstimateCards(const PositionFacts& facts);

// Side by side below the canvas; where there is little room they scroll sideways.
class QuickEstimateCards : public ConstructorSurface {
    Q_OBJECT

public:
    explicit QuickEstimateCards(QWidget* parent = nullptr);

    void show(const QList<QuickEstimateCard>& cards);
    using QWidget::show;

signals:
    void opened(SpecStep step);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    class View;
    void spread();

    SidewaysRow* row_;
    QList<View*> views_;
};
