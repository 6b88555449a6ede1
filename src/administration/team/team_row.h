#pragma once

#include "ui/controls/card.h"
#include "ui/display/status_chip.h"

#include <array>

class CopyableLabel;
class IconView;

struct TeamRowContent {
    QString icon;
    bool isShutOut = false; // the pictogram warns
    QString title;
    QString detail; // muted, below
    QList<StatusChipOptions> chips;
};

// A member or an invitation: who it is, then the chips beside it or, where there is little room, below.
class TeamRow : public Card {
    Q_OBJECT

public:
    // `trailing` keeps its place at the end while it is hidden; `control` stands after the chips.
    explicit TeamRow(QWidget* trailing, QWidget* control = nullptr);

    void set(const TeamRowContent& content);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    static constexpr int mostChips = 4;

    IconView* icon_;
    CopyableLabel *title_, *detail_;
    std::array<StatusChip*, mostChips> chips_;
    QWidget* trailing_;
};
