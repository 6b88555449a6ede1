#pragma once

#include "ui/display/wordmark.h"

class ElidedLabel;

// A maker in a list: the logo where there is one, else the name in a thin frame.
class BrandBadge : public QWidget {
    Q_OBJECT

public:
    explicit BrandBadge(QWidget* parent = nullptr);

    void setBrand(std::optional<Brand> logo, const QString& name, const QColor& colorOfLogo = {});

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Wordmark* logo_;
    ElidedLabel* name_;
};
