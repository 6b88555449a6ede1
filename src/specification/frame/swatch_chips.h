#pragma once

#include <QColor>
#include <QWidget>

class ChoiceChip;
class FlowLayout;

struct SwatchChip {
    QString key;
    QString text;
    QColor swatch;
    QString hint = {};
    bool isEnabled = true;

    bool operator==(const SwatchChip&) const = default;
};

// Colours to choose from, each with its name.
class SwatchChips : public QWidget {
    Q_OBJECT

public:
    explicit SwatchChips(QWidget* parent = nullptr);

    void show(const QList<SwatchChip>& chips, const QString& chosenKey);
    using QWidget::show;

signals:
    void chosen(int index);

private:
    FlowLayout* row_;
    QList<SwatchChip> shown_;
    QList<ChoiceChip*> chips_;
};
