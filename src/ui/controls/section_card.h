#pragma once

#include "ui/controls/card.h"

class ElidedLabel;
class QVBoxLayout;

// A titled part of a form or a dialog: the title in bold, a control at the end of its line, the content below.
class SectionCard : public Card {
    Q_OBJECT

public:
    explicit SectionCard(const QString& title, QWidget* trailing = nullptr, QWidget* parent = nullptr);

    void setTitle(const QString& title);
    QVBoxLayout* body() const { return body_; }

private:
    ElidedLabel* title_;
    QVBoxLayout* body_;
};
