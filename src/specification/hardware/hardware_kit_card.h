#pragma once

#include "specification/hardware/hardware_kit.h"
#include "specification/hardware/hardware_section_model.h"
#include "ui/controls/card.h"

#include <QSet>

class BusyRing;
class ElidedLabel;
class IconView;
class NoteBox;
class QVBoxLayout;

// What the server would put together for the window: whether it found a kit, and its articles sash by sash.
class HardwareKitCard : public QWidget {
    Q_OBJECT

public:
    explicit HardwareKitCard(QWidget* parent = nullptr);

    void show(const HardwareKitCardModel& model);
    using QWidget::show;

signals:
    void onRetry();

private:
    void showResult();
    void showKit(const QStringList& sashes, const QList<KitSashGroup>& groups);

    HardwareKitCardModel model_;
    Card* card_;
    QWidget *waiting_, *result_, *head_;
    ElidedLabel* waitingText_;
    NoteBox* state_;
    IconView* mark_;
    ElidedLabel* heading_;
    Wordmark* logo_;
    ElidedLabel *blockers_, *warnings_;
    QVBoxLayout* kit_; // the sashes and what they are made of
    bool isCompositionOpen_ = false;
    QSet<QString> openSashes_;
};
