#pragma once

#include "tests/support/wait_for.h"

#include <QPoint>
#include <QString>

#include <gtest/gtest.h>

class QWidget;

// Drives a screen as a person does: by what can be read on it, with real clicks and keys that go to whatever lies on
// top. Everything waits for up to five seconds. `screen` is any widget of the window; dialogs, menus and notices of the
// same window are found as well. A widget is named by its text, its hint or its element key.

testing::AssertionResult shows(const QWidget& screen, const QString& textOrKey); // waits until it can be seen
testing::AssertionResult hides(const QWidget& screen, const QString& textOrKey); // waits until it can not

// Fails the test when there is no such thing, when it is disabled, or when something else lies over it.
void click(const QWidget& screen, const QString& textOrKey, Qt::MouseButton button = Qt::LeftButton);
void clickAt(const QWidget& screen, QPoint place, Qt::MouseButton button = Qt::LeftButton); // in the window

// Writes over what stands in the field.
void type(const QWidget& screen, const QString& field, const QString& text);
void typeKeys(const QWidget& screen, const QString& text); // wherever the focus is
void press(const QWidget& screen, int key, Qt::KeyboardModifiers modifiers = Qt::NoModifier);

// The visible widget of that text or key, or nothing. Does not wait.
QWidget* findShown(const QWidget& screen, const QString& textOrKey);
