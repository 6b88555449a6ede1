#pragma once

#include <QWidget>

class ElidedLabel;

// Who sells a part: a known mark, else the name in a thin frame.
class DoorSupplierBadge : public QWidget {
    Q_OBJECT

public:
    explicit DoorSupplierBadge(QWidget* parent = nullptr);

    void setSupplier(const QString& supplier); // hidden without one

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel* name_; // in plain type it serves as the mark, too
    bool isMark_ = false;
};
