#pragma once

#include "core/task.h"
#include "ui/controls/choice_chip.h"
#include "ui/controls/icon_button.h"

// Narrows a list of parts down to one supplier. A dot tells that it does.
class SupplierFilterButton : public IconButton {
    Q_OBJECT

public:
    explicit SupplierFilterButton(QWidget* parent = nullptr);
    void show(const QStringList& suppliers, const QString& current); // empty: all of them
    using QWidget::show;

signals:
    void chosen(const QString& supplier);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Task<> choose();

    QStringList suppliers_;
    QString current_;
};

// The supplier in force. A press takes it back.
class SupplierChip : public ChoiceChip {
    Q_OBJECT

public:
    explicit SupplierChip(QWidget* parent = nullptr);
    void show(const QString& supplier); // hidden without one
    using QWidget::show;
};
