#pragma once

class QWidget;

constexpr int leastEditorWidth = 360;
QWidget* narrowWindowNotice(); // in place of an editor that has less room than that

// Lower than this, what stands around the drawing and the choices shrinks to its first line, so that both keep their
// room.
constexpr int leastTallEditor = 870;
