#pragma once

class QWidget;

constexpr int leastEditorWidth = 360;
QWidget* narrowWindowNotice(); // in place of an editor that has less room than that
