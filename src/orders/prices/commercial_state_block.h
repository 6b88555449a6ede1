#pragma once

#include <QWidget>

class ElidedLabel;

// What the client has been offered, and whether the order still agrees with it.
class CommercialStateBlock : public QWidget {
    Q_OBJECT

public:
    explicit CommercialStateBlock(QWidget* parent = nullptr);

    void show(const QJsonObject& order);
    using QWidget::show;

private:
    ElidedLabel *headline_, *detail_;
};

ElidedLabel* offerCaption(const QString& text); // small and muted, above a value
