#pragma once

#include "construction/construction.h"
#include "drawing/positions/assembly_views.h"

#include <QPixmap>
#include <QWidget>

#include <functional>

// The small drawing of a position. It is painted once and kept as a picture, until something in it changes.
class PositionPicture : public QWidget {
    Q_OBJECT

public:
    explicit PositionPicture(QWidget* parent = nullptr);

    void show(const Construction& construction, QSize size);
    // Without modules the stored picture shows, if there is one.
    void showAssembly(const QList<AssemblyModuleView>& modules, const QList<AssemblyConnectorView>& connectors,
        const QString& storedPicture, QSize size);
    using QWidget::show;

    QSize sizeHint() const override { return size_.grownBy(contentsMargins()); } // in less width it is drawn smaller

protected:
    bool event(QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    using Paint = std::function<void(QPainter&, QSize box)>;
    void keep(QSize size, Paint paint);

    QSize size_;
    Paint paint_;
    QPixmap picture_;
};
