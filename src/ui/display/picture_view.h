#pragma once

#include <QWidget>

struct PictureViewOptions {
    QSize size{48, 48};
    int radius = 0; // half the size makes it round
    bool fillsPlace = false; // cut at the edges instead of fitted
    QString icon = {}; // while there is no picture
    QString initials = {}; // in place of that icon
};

// A PNG, JPEG or SVG: a file of the program, bytes, or a data URL. Each picture is decoded once for each size.
class PictureView : public QWidget {
    Q_OBJECT

public:
    explicit PictureView(const PictureViewOptions& options = {}, QWidget* parent = nullptr);

    // ":/logos/..." or "data:image/png;base64,..."; the second one is for dark themes.
    void setSource(const QString& source, const QString& darkSource = {});
    void setBytes(const QByteArray& bytes);
    void setInitials(const QString& initials);

    QSize sizeHint() const override { return options_.size; }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    struct Source {
        QByteArray bytes;
        QString key; // the same for the same picture
    };
    static Source readSource(const QString& source);
    void drawFallback(QPainter& painter) const;

    PictureViewOptions options_;
    Source light_, dark_;
};
