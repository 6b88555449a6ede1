#pragma once

#include "administration/people/people_state.h"
#include "ui/dialogs/questions.h"

// What somebody changes about another one's access: the question before it, and the write, which answers what to tell
// afterwards and may outlive the screen.
struct AccessChange {
    Confirmation question;
    std::function<Task<QString>()> write;
};

Task<> askAndWrite(QWidget& screen, PeopleState& state, QString rowId, AccessChange change);
