#pragma once

#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

// The models of all sections of the specification, made from the facts once per turn, and the actions of its panels. An
// action asks where it must and then edits through the store.
class SpecificationState : public State {
    Q_OBJECT

public:
    SpecificationState(EditedPosition& position, Notices& notices, Dialogs& dialogs, QObject* parent = nullptr);

    const PositionFacts& facts() const { return position_.facts(); }

    bool canOpen(SpecStep step) const;
    void open(SpecStep step);

protected:
    void settle() override;

private:
    EditedPosition& position_;
    Notices& notices_;
    Dialogs& dialogs_;
};
