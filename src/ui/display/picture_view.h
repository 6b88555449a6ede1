#pragma once

#include <QWidget>

struct PictureViewOptions {
    QSize size{48, 48};
    int radius = 0; // half the size makes it round
    QString icon = {}; // while there is no picture
    QString initials = {}; // in place of that icon
};

// A PNG, JPEG or SVG. Each picture is decoded once for each size.
class PictureView : public QWidget {
    Q_OBJECT

public:
    explicit PictureView(const PictureViewOptions& options = {}, QWidget* parent = nullptr);

    void setBytes(const QByteArray& bytes);
    void setInitials(const QString& initials);

    QSize sizeHint() const override { return options_.size; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void drawFallback(QPainter& painter) const;

    PictureViewOptions options_;
    QByteArray bytes_;
    QString key_; // the same for the same picture
};
