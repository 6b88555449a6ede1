#pragma once

#include "construction/edits/extenders.h"
#include "constructor/canvas/canvas_view.h"
#include "editing/edited_position.h"
#include "ui/dialogs/notices.h"

#include <QSet>

// What a menu of the canvas needs from the editor around it. The canvas owns the selection and what the pointer is
// doing; the menus tell it what to do with them.
struct CanvasMenuContext {
    EditedPosition& position;
    Notices& notices;
    QSet<DivisionKey> selection = {}; // when the menu opens
    std::function<void(const QSet<DivisionKey>&)> select = {};
    std::function<void(const DivisionKey&)> startMullionAlignPick = {}; // the next pressed mullion says where it goes
    std::function<void(const AreaTarget&)> openAreaFillingDialog = {};
    std::function<void(AdditionalProfileSide)> startAssembly = {}; // none where no module can be joined
};

// What a right click opens, by what lies under the pointer. `at` is in the coordinates of the canvas; a task ends when
// the chosen action has run, or with the canvas.
Task<> openAreaMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit area, QPoint at); // of a leaf or a glass cell
Task<> openShtulpHalfAreaMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit area, QPoint at);
Task<> openSectionMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit mullion, QPoint at);
Task<> openSashMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit impost, QPoint at);
Task<> openShtulpSashMullionMenu(QWidget& canvas, CanvasMenuContext editor, CanvasHit impost, QPoint at);
Task<> showSideFrameMenu(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileSide side, QPoint at);
Task<> changeCornerJoint(QWidget& canvas, CanvasMenuContext editor, AdditionalProfileCorner corner);
