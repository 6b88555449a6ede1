#pragma once

#include "ui/display/elided_label.h"
#include "ui/display/status_chip.h"
#include "ui/layouts.h"

#include <optional>

// What the sections of the specification are laid out with.

constexpr int panelSectionGap = 18;

// Small, bold and muted, over what belongs to it.
class PanelSectionCaption : public ElidedLabel {
    Q_OBJECT

public:
    explicit PanelSectionCaption(const QString& text, QWidget* parent = nullptr);
};

// "Позиции: 3"
class CountChip : public StatusChip {
    Q_OBJECT

public:
    CountChip(const QString& label, std::optional<int> count, QWidget* parent = nullptr);
};

// A part of a section under its caption, in a widget of its own: `layout->parentWidget()` hides it whole.
QVBoxLayout* addPanelSection(QBoxLayout* section, const QString& caption);
