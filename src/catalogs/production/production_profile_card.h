#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class ProfileSystemBrandBadge;
class QBoxLayout;
class QJsonObject;

// A profile system that the production works with.
class ProductionProfileCard : public Card {
    Q_OBJECT

public:
    ProductionProfileCard();

    void refresh(const QJsonObject& entry);

signals:
    void configureWanted();

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QBoxLayout* parts_; // in a line, or one below the other
    ProfileSystemBrandBadge* logo_;
    ElidedLabel *name_, *type_;
};
