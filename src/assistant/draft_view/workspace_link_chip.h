#pragma once

#include "ui/pressable.h"
#include "ui/theme/colors.h"

// "Core · 2 уточнения": one fact about a draft, which opens its details.
class WorkspaceLinkChip : public Pressable {
    Q_OBJECT

public:
    explicit WorkspaceLinkChip(const QString& label, QWidget* parent = nullptr);

    void set(const QString& value, QColor UiColors::*color);

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override { return sizeHint(); }

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QString label_, value_;
    QColor UiColors::*color_ = &UiColors::secondaryText;
};
