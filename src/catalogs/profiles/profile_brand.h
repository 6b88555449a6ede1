#pragma once

#include <QWidget>

class ElidedLabel;
class Wordmark;

// Catalogs spell one brand in many ways.
QString normalizeProfileBrand(const QString& brand); // "veka", "grain", else the text in small letters
QString profileBrandLabel(const QString& brand); // as people are used to read it

// The maker of a profile system: the logo where there is one, else the name in a thin frame.
class ProfileSystemBrandBadge : public QWidget {
    Q_OBJECT

public:
    explicit ProfileSystemBrandBadge(QWidget* parent = nullptr);

    void setBrand(const QString& brand);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Wordmark* logo_;
    ElidedLabel* name_;
};
