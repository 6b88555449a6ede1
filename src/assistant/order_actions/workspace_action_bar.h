#pragma once

#include <QWidget>

class AiAssistantController;
class OrderButtons;
class QHBoxLayout;

// What can be done with the draft in front, below its drawing: order it, and at the other end calculate it.
class WorkspaceActionBar : public QWidget {
    Q_OBJECT

public:
    WorkspaceActionBar(AiAssistantController& assistant, QWidget* calculateButtons);

    void refresh(); // the buttons of the orders

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    OrderButtons* orders_;
    QWidget* calculateButtons_;
    QHBoxLayout* row_;
};
