#pragma once

#include "app/account/own_sessions.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class KeyedRows;
class LoadView;

class OwnSessionsScreen : public Page {
    Q_OBJECT

public:
    explicit OwnSessionsScreen(const Services& services, QWidget* parent = nullptr);
    void seenAgain() override { state_.readAgain(); }

private:
    void refresh();

    OwnSessionsState state_;
    Button* endOthers_;
    KeyedRows* rows_;
    LoadView* view_;
};
