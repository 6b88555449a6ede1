#pragma once

#include <QWidget>

class ElidedLabel;
class OfferSummary;

// What the client has been offered, and whether the order still agrees with it.
class CommercialStateBlock : public QWidget {
    Q_OBJECT

public:
    explicit CommercialStateBlock(QWidget* parent = nullptr);

    // Whether the order has moved away from its offer is known with its positions only.
    void show(const QJsonObject& order, bool hasPositions);
    using QWidget::show;
    void setOpening(bool isOpening); // one of the versions is on its way

signals:
    void versionsPressed();

private:
    OfferSummary* summary_;
};

ElidedLabel* offerCaption(const QString& text); // small and muted, above a value
