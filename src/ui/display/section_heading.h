#pragma once

#include <QWidget>

class ElidedLabel;
class QHBoxLayout;

// Opens a part of a page: pictogram, bold title, a muted line, and a control at the end.
class SectionHeading : public QWidget {
    Q_OBJECT

public:
    explicit SectionHeading(
        const QString& icon, const QString& title, const QString& subtitle = {}, QWidget* parent = nullptr);

    void setTitle(const QString& title);
    void setSubtitle(const QString& subtitle);
    void addTrailing(QWidget* control);

private:
    QHBoxLayout* row_;
    ElidedLabel *title_, *subtitle_;
};
