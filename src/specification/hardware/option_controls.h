#pragma once

#include "ui/controls/card.h"
#include "ui/controls/choice_chip.h"
#include "ui/display/text_lines.h"
#include "ui/overlays/hint.h"

class QVBoxLayout;

// The small controls that the hardware section is made of.

// An option that is on or off. Its explanation comes while the pointer rests on it, also when it cannot be changed.
class OptionSwitchRow : public Pressable {
    Q_OBJECT

public:
    explicit OptionSwitchRow(QWidget* parent = nullptr);

    void show(const QString& label, bool isOn, bool isEnabled, const QString& tooltip);
    using QWidget::show;

    QSize sizeHint() const override;
    int heightForWidth(int width) const override;

signals:
    void switched(bool isOn); // by a person; the one who owns the value shows it

protected:
    void nextCheckState() override { }
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    HoverHint* hint_;
    TextLines lines_;
};

// One value of a group of two.
class OptionChoiceTile : public ChoiceChip {
    Q_OBJECT

public:
    explicit OptionChoiceTile(const QString& label, QWidget* parent = nullptr);

    void show(const QString& label, bool isChosen, bool isEnabled, const QString& tooltip);
    using QWidget::show;

private:
    HoverHint* hint_;
};

// A muted title over what belongs to it.
class OptionsGroup : public QWidget {
    Q_OBJECT

public:
    explicit OptionsGroup(const QString& title, QWidget* content, QWidget* parent = nullptr);
};

class OptionNote : public QWidget {
    Q_OBJECT

public:
    explicit OptionNote(const QString& icon, const QString& text, QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
};

// A framed part of the section with its heading.
class SpecSectionPanel : public Card {
    Q_OBJECT

public:
    explicit SpecSectionPanel(const QString& heading, QWidget* parent = nullptr);
    QVBoxLayout* content() const { return content_; }

private:
    QVBoxLayout* content_;
};
