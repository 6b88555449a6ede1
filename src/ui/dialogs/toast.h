#pragma once

#include <QString>

#include <chrono>
#include <functional>
#include <optional>

class QWidget;

enum class TopToastType { info, success, warning, error };

struct TopToastAction {
    QString label;
    std::function<void()> onPressed;
};

struct TopToastOptions {
    TopToastType type = TopToastType::info;
    TopToastAction action = {}; // none without a label
    std::chrono::milliseconds duration{0}; // of one that waits for its action; 0: as long as its text takes to read
    // Whether something has failed. Without a word the red ones tell that; "Позиция удалена" is red and went well.
    std::optional<bool> isFailure = {};
};

// A short notice at the top of the window, over everything else. Clicks go through it, unless it carries an action.
// Outside a window of ours nothing happens. How long it stays follows from its text, and from whether something has
// failed: see Notice.
//
//     showTopToast(*this, u"Заказ сохранён"_s, {.type = TopToastType::success});
void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options = {});
void dismissTopToast(const QWidget& context); // not one that tells a failure

// Ends every notice: they speak of what somebody did who is signed in no more.
void dismissNotices(const QWidget& context);

// The member goes on: he tries again what failed or begins something else, or a change has arrived. The notices of
// failures go as soon as they can have been read.
void letFailuresGo(const QWidget& context);
// At once: whoever does the same again has read why it failed.
void endFailuresOf(const QWidget& teller);
// What Escape closes now, the uppermost one first: not while a menu or a dialog is open that came later.
bool isFailureInFront(const QWidget& context);
void closeFailure(const QWidget& context);

// A quieter notice at the lower edge, otherwise alike.
void showSnackBar(const QWidget& context, const QString& message, bool isError = false);
