#pragma once

#include <QAbstractButton>

struct UiColors;

// The base of everything that is pressed: buttons, chips, switches, cards. The focus shows for the keyboard only, a
// disabled one keeps its clicks from what lies under it, and Enter presses like the space bar.
class Pressable : public QAbstractButton {
    Q_OBJECT

public:
    explicit Pressable(QWidget* parent = nullptr);

    void setText(const QString& text); // as it stands: an "&" is a letter
    bool showsFocus() const;

protected:
    // What lies over the control while it is hovered or pressed; a strong filling needs a stronger one.
    QColor stateLayer(const QColor& over, qreal strength = 1) const;
    virtual bool takesPresses() const { return true; } // false for a moment, without losing the focus

    bool event(QEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    QString whose_; // the row that it stands in, as it is read aloud
};
