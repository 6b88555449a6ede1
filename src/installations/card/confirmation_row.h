#pragma once

#include <QWidget>

class Button;
class ElidedLabel;
class IconView;

// Whether a part of the installation has been confirmed, and the button that does it.
struct ConfirmationTexts {
    QString confirmed;
    QString open;
    QString button;
    QString buttonIcon;
};
class ConfirmationRow : public QWidget {
    Q_OBJECT

public:
    explicit ConfirmationRow(ConfirmationTexts texts);

    void set(bool isConfirmed, bool mayConfirm);

signals:
    void pressed();

protected:
    void changeEvent(QEvent* event) override;

private:
    void showColor();

    ConfirmationTexts texts_;
    IconView* icon_;
    ElidedLabel* state_;
    Button* confirm_;
    bool isConfirmed_ = false;
};
