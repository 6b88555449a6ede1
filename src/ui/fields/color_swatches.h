#pragma once

#include <QWidget>

struct ColorSwatchesOptions {
    int size = 36;
    int gap = 12;
    QString elementKey = {}; // "design-color-" gives "design-color-#2563EB"; empty: none
    bool hasHints = false; // the colour in digits
};

// Round colours of which one is ringed. They go by their digits: "#2563EB".
class ColorSwatches : public QWidget {
    Q_OBJECT

public:
    explicit ColorSwatches(
        const QStringList& colors, const ColorSwatchesOptions& options = {}, QWidget* parent = nullptr);

    void setCurrent(const QString& color); // one that is not offered marks none
    QString current() const { return current_; }

signals:
    void chosen(const QString& color);

private:
    class Swatch;
    QList<Swatch*> swatches_;
    QString current_;
};
