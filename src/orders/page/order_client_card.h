#pragma once

#include <QWidget>

class CardInfoRow;
class CommercialStateBlock;
class ElidedLabel;
class IconButton;

// Whom an order is for and where it stands. In a narrow window only the client and the address, the rest on demand.
class OrderClientCard : public QWidget {
    Q_OBJECT

public:
    explicit OrderClientCard(QWidget* parent = nullptr);

    void show(const QJsonObject& order, bool hasPositions);
    using QWidget::show;
    void setOfferOpening(bool isOpening);

signals:
    void offerVersionsPressed();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildHeader();
    QWidget* buildFacts();
    void showStage(const QJsonObject& order);
    void arrange();

    QWidget* header_; // of the narrow form
    ElidedLabel* shortName_;
    CardInfoRow *headerAddress_, *headerPhone_;
    IconButton* expand_;

    QWidget* facts_;
    ElidedLabel *stage_, *scenario_;
    CommercialStateBlock* offer_;
    ElidedLabel *name_, *phone_, *address_, *floor_, *created_, *discount_, *notes_;
    ElidedLabel *shortFloor_, *shortDiscount_;
    QWidget *clientGroup_, *addressGroup_, *floorGroup_, *discountGroup_, *notesGroup_;

    bool hasDetails_ = false;
    bool isExpanded_ = false;
};
