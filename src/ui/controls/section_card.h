#pragma once

#include "ui/controls/card.h"

class QVBoxLayout;

// A titled part of a form or a dialog: the title in bold, a control at the end of its line, the content below.
class SectionCard : public Card {
    Q_OBJECT

public:
    explicit SectionCard(const QString& title, QWidget* trailing = nullptr, QWidget* parent = nullptr);

    QVBoxLayout* body() const { return body_; }

private:
    QVBoxLayout* body_;
};
