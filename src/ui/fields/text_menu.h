#pragma once

class QContextMenuEvent;
class QObject;

// Opens our menu over a text field, or over a text that can be selected, with what Qt offers there: undo, cut, copy and
// so on. False where there is no such text, or where it stands outside of our window, as in the system's dialogs.
bool openTextMenu(QObject* receiver, const QContextMenuEvent& event);
