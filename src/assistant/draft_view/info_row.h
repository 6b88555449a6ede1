#pragma once

#include "ui/display/wordmark.h"

class CopyableLabel;
class PictureView;

// One fact among the details of a draft: what it is, and its value.
class InfoRow : public QWidget {
    Q_OBJECT

public:
    explicit InfoRow(const QString& label, QWidget* parent = nullptr);

    void setValue(const QString& value); // without one the row is not there

private:
    CopyableLabel* value_;
};

// With its maker's logo, or the initials where there is none.
class LogoInfoRow : public InfoRow {
    Q_OBJECT

public:
    explicit LogoInfoRow(const QString& label, QWidget* parent = nullptr);

    void setMaker(std::optional<Brand> logo, const QString& initials);

private:
    Wordmark* logo_;
    PictureView* initials_;
};
