#pragma once

#include <QWidget>

class Button;
class ElidedLabel;
class IconView;

struct StatePanelOptions {
    QString icon = {};
    QString title = {}; // bold
    QString text = {};
    QString buttonText = {}; // "Повторить"; without one there is no button
    QString buttonIcon = {};
    bool isMainButton = false; // filled: there is nothing else to do here
    int iconSize = 48;
    bool isError = false; // the pictogram is red
};

// Stands in for content that is missing or could not be loaded: what is wrong, and what can be done about it.
class StatePanel : public QWidget {
    Q_OBJECT

public:
    explicit StatePanel(const StatePanelOptions& options = {}, QWidget* parent = nullptr);

    void set(const StatePanelOptions& options);
    Button* button() const { return button_; }

signals:
    void pressed();

private:
    IconView* icon_;
    ElidedLabel *title_, *text_;
    Button* button_;
};
