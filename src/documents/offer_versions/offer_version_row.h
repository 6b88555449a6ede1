#pragma once

#include "documents/offer_versions/offer_version.h"
#include "ui/pressable.h"

class BusyRing;
class IconView;

class OfferVersionRow : public Pressable {
    Q_OBJECT

public:
    OfferVersionRow(const OfferVersion& version, bool isCurrent, QWidget* parent = nullptr);

    void setOpening(bool isOpening);

protected:
    bool takesPresses() const override { return canBeOpened_; }
    void paintEvent(QPaintEvent* event) override;

private:
    bool canBeOpened_;
    IconView* icon_;
    BusyRing* ring_;
};
