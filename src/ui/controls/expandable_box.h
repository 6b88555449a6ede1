#pragma once

#include "ui/theme/colors.h"

#include <QWidget>

class QVBoxLayout;

// A heading that shows and hides what belongs to it. With an empty body it is the heading only, for a list whose rows
// follow it.
class ExpandableBox : public QWidget {
    Q_OBJECT

public:
    explicit ExpandableBox(const QString& title, const QString& subtitle = {}, QWidget* parent = nullptr);

    void setTitle(const QString& title);
    void setSubtitle(const QString& subtitle);
    void setIcon(const QString& icon, QColor UiColors::*color = &UiColors::secondaryText); // before the title
    void setSubtitleColor(QColor UiColors::*color);
    QVBoxLayout* body() const { return body_; }

    bool isOpen() const;
    void setOpen(bool isOpen);

signals:
    void openChanged(bool isOpen);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    class Head;
    Head* head_;
    QWidget* content_;
    QVBoxLayout* body_;
};
