#pragma once

#include <QColor>
#include <QJsonObject>
#include <QWidget>

class ElidedLabel;

// When an order is installed, and by whom; the dot says how far that is.
class OrderInstallationLine : public QWidget {
    Q_OBJECT

public:
    explicit OrderInstallationLine(QWidget* parent = nullptr);

    void set(const QJsonObject& installation);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    ElidedLabel *date_, *assignee_;
    QString status_;
};
