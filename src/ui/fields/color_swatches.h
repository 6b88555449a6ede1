#pragma once

#include <QWidget>

// Round colours of which one is ringed. The keys are the colours: "#2563EB".
class ColorSwatches : public QWidget {
    Q_OBJECT

public:
    explicit ColorSwatches(const QStringList& colors, int gap = 12, QWidget* parent = nullptr);

    void setCurrent(const QString& color); // one that is not offered marks none
    QString current() const { return current_; }

signals:
    void chosen(const QString& color);

private:
    class Swatch;
    QList<Swatch*> swatches_;
    QString current_;
};
