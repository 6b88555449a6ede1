#pragma once

#include "ui/controls/card.h"

class ElidedLabel;

struct ReadinessTileOptions {
    QString icon;
    QString title;
    QString linkText; // to the catalog where systems are switched on
};

// One kind of systems that a production needs, and how many it has.
class ReadinessTile : public Card {
    Q_OBJECT

public:
    explicit ReadinessTile(const ReadinessTileOptions& options);

    void setCount(int count);

signals:
    void linkPressed();

private:
    ElidedLabel* count_;
};
