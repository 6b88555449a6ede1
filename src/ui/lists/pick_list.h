#pragma once

#include "ui/controls/choice.h"

#include <QListView>

// A long list to choose from, with a check mark at the current entry. It may grow page by page.
class PickList : public QListView {
    Q_OBJECT

public:
    explicit PickList(QWidget* parent = nullptr);

    void show(const QList<Choice>& choices); // keeps the scroll place
    using QWidget::show;
    void setCurrent(const QString& key);
    const QList<Choice>& choices() const { return choices_; }

signals:
    void chosen(const QString& key); // by a click or Enter, also the current one
    void endNeared(); // scrolled close to the last entry: time to load more

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void leaveEvent(QEvent* event) override;
    void currentChanged(const QModelIndex& current, const QModelIndex& previous) override;

private:
    class Model;
    class Painter;
    void choose(const QModelIndex& index);

    QList<Choice> choices_;
    QString current_;
    int hoveredRow_ = -1;
    Model* model_;
};
