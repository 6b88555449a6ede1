#pragma once

#include "ui/controls/choice.h"
#include "ui/sideways_row.h"

// Tabs of which one is underlined. A disabled one can say in its hint when it will come.
class TabStrip : public SidewaysRow {
    Q_OBJECT

public:
    explicit TabStrip(const QList<Choice>& tabs = {}, QWidget* parent = nullptr);

    void setTabs(const QList<Choice>& tabs); // keeps those that stay
    void setCurrent(const QString& key);
    QString current() const { return current_; }

signals:
    void chosen(const QString& key); // another one, by a person

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Tab;
    QList<Tab*> tabs_;
    QString current_;
};
