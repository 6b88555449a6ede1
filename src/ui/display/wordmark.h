#pragma once

#include <QColor>
#include <QPixmap>
#include <QWidget>

#include <optional>

// The makers whose names people know by sight. A name in plain type serves as the logo.
enum class Brand { grain, veka, accado, maco, futuruss, roto, winkhaus };

QString nameOf(Brand brand); // "VEKA"

// By what a catalog writes about a system; nothing for another maker.
std::optional<Brand> resolveProfileBrandLogo(const QString& name, const QString& brand = {});
std::optional<Brand> resolveHardwareBrand(
    const QString& brand, const QString& systemCode = {}, const QString& series = {});

// For the rows of lists; null without a brand. In the colours of the place where it is shown.
QPixmap wordmarkPicture(std::optional<Brand> brand, const QWidget& place, int height = 18);

// The name as a part of a layout, at the left of its box.
class Wordmark : public QWidget {
    Q_OBJECT

public:
    explicit Wordmark(std::optional<Brand> brand = {}, QSize size = {58, 24}, QWidget* parent = nullptr);

    void setBrand(std::optional<Brand> brand, const QColor& color = {}); // without its own colour it is muted

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    std::optional<Brand> brand_;
    QColor color_;
};

// A profile system with its maker's logo, where there is one.
class ProfileSystemLabel : public QWidget {
    Q_OBJECT

public:
    explicit ProfileSystemLabel(const QString& name, const QString& brand = {}, QWidget* parent = nullptr);
};
