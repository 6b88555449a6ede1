#pragma once

#include "construction/edits/frame_edits.h"
#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

#include <QHash>

// What the member changes in the frame. It asks where a choice would undo something else.
class FrameActions : public QObject {
    Q_OBJECT

public:
    FrameActions(EditedPosition& position, Dialogs& dialogs, QObject* parent = nullptr);

    Task<> changeProfileSystemRemovingExtenders(ConstructorCatalogItem system);
    void changeOuterShape(const OuterShape& outline); // of another kind, too: the menu of outlines calls it
    void slideOuterShape(const OuterShape& outline); // one step until `endSliding`
    void endSliding();
    void setLaminationColor(const FinishChoice& film);
    void setProfileFinish(const std::optional<ProfileFinishOption>& finish);
    void setDoorThreshold(DoorThresholdMode mode);
    void loadProfileDrawing(const ProfileCatalogElement& element); // also one that failed before
    void setProfileElement(const ProfileCatalogElement& element, int fillingThicknessMm = 0);

private:
    void followOutline(const OuterShape& before, const OuterShape& now);

    EditedPosition& position_;
    Dialogs& dialogs_;
    QHash<QString, SpecProgress> progressOf_; // how far the member had come, by module and kind of its outline
};
