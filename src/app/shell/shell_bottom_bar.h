#pragma once

#include "app/shell/destinations.h"

#include <QWidget>

class QHBoxLayout;

// The main sections at the lower edge of a narrow window.
class ShellBottomBar : public QWidget {
    Q_OBJECT

public:
    explicit ShellBottomBar(QWidget* parent = nullptr);

    void show(const QList<ShellDestination>& destinations, const QString& path);
    using QWidget::show;

signals:
    void chosen(const QString& path);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QHBoxLayout* row_;
    QStringList paths_;
};
