#pragma once

#include "ui/display/elided_label.h"

#include <QJsonObject>

// What the server says about a position: whether it can be made and priced.
struct PositionStatusLook {
    QColor color = {}; // invalid: all is well, nothing to be marked
    QString hint = {}; // the reasons, one a line
};

PositionStatusLook positionStatusOf(const QJsonObject& item);

// The kind of a product, marked where its position needs attention.
class PositionStatusLabel : public ElidedLabel {
    Q_OBJECT

public:
    explicit PositionStatusLabel(bool isCompact, QWidget* parent = nullptr);

    void show(const QJsonObject& item, const QString& productType);
    using QWidget::show;

private:
    bool isCompact_;
};
