#pragma once

#include "ui/controls/choice.h"

#include <QWidget>

class QHBoxLayout;

// Two to six segments of which exactly one is chosen.
class SegmentedChoice : public QWidget {
    Q_OBJECT

public:
    explicit SegmentedChoice(QWidget* parent = nullptr);
    explicit SegmentedChoice(const QList<Choice>& choices, QWidget* parent = nullptr);

    void setChoices(const QList<Choice>& choices);
    void setCurrent(const QString& key);
    QString current() const { return current_; }

signals:
    void chosen(const QString& key); // another one, by a person

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Segment;
    QHBoxLayout* row_;
    QList<Segment*> segments_;
    QString current_;
};
