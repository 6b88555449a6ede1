#pragma once

#include "price_lists/working_assortment.h"
#include "ui/services.h"

#include <QWidget>

class AttachedPriceList;
class Button;
class ElidedLabel;
class LoadView;
class NoteBox;
class PriceListReview;
class StatePanel;

// A supplier's price list of one system: what the supplier does not deliver is no longer offered by the production. It
// lives as long as the dialog that shows it and writes by itself.
class PriceListPanel : public QWidget {
    Q_OBJECT

public:
    PriceListPanel(const Services& services, PriceListKind kind, QWidget* parent = nullptr);

    // The reason tells why no price list can be used for this system.
    void setTarget(const PriceListTarget& target, const QString& unavailableReason = {});
    bool isBusy() const { return assortment_.running().has_value(); } // its dialog stays open
    bool hasUnsavedWork() const { return assortment_.draft().uploaded.has_value(); } // a list nobody has confirmed yet

signals:
    void busyChanged(bool isBusy);
    void attachmentChanged(bool isAttached);
    void changed(); // elements or articles were switched: read them again

private:
    QWidget* buildContent();
    void refresh();
    void showStep(Button* button, ImportStep step) const;
    void showWay();
    Task<> pickAndUpload();
    Task<> confirm();
    Task<> withdraw();

    const PriceListKind kind_;
    ScreenNotices notices_{*this};
    WorkingAssortment assortment_;
    StatePanel* nothing_;
    NoteBox* way_; // how far the first price list has come, or why there can be none
    AttachedPriceList* attached_;
    PriceListReview* review_;
    ElidedLabel* error_;
    LoadView* view_;
};
