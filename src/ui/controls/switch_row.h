#pragma once

#include "ui/controls/toggle_row.h"

// new SwitchRow({.text = u"Монтаж"_s, .hint = u"Показывать в заказе"_s})
class SwitchRow : public ToggleRow {
    Q_OBJECT

public:
    explicit SwitchRow(const ToggleRowOptions& options, QWidget* parent = nullptr);
};
