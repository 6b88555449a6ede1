#pragma once

#include "construction/edits/frame_edits.h"
#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

// What the member changes in the frame. It asks where a choice would undo something else.
class FrameOperations : public QObject {
    Q_OBJECT

public:
    FrameOperations(EditedPosition& position, Dialogs& dialogs, QObject* parent = nullptr);

    Task<> changeProfileSystemRemovingExtenders(ConstructorCatalogItem system);
    void changeOuterShape(const OuterShape& outline); // of another kind, too: the menu of outlines calls it
    void slideOuterShape(const OuterShape& outline); // one step until `endSliding`
    void endSliding();
    void setLaminationColor(const FinishChoice& film);
    void setProfileFinish(const std::optional<ProfileFinishOption>& finish);
    void setDoorThreshold(DoorThresholdMode mode);
    void loadProfileDrawing(const ProfileCatalogElement& element); // also one that failed before
    void setProfileElement(const ProfileCatalogElement& element, int fillingThicknessMm = 0);

signals:
    void extendersRemoved(); // by an outline that has no place for them
    void barsLeftWhite(); // by a coating: overlay bars have the colours of films only

private:
    void followStep(const PositionDraft& before, bool isUndone);

    EditedPosition& position_;
    Dialogs& dialogs_;
    // How far the member had come before each new kind of outline, and after each that was taken back; newest last.
    QList<SpecProgress> progressBefore_, progressAfter_;
};
