#pragma once

#include <QString>

#include <chrono>
#include <functional>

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
};

// A short notice at the top of the window, over everything else. A newer one takes its place. Clicks go through it,
// unless it carries an action. Outside a window of ours nothing happens.
// A failure stays until somebody closes it, with its cross or with Escape, or leaves the page that told it, and keeps
// off what can be pressed.
//
//     showTopToast(*this, u"Заказ сохранён"_s, {.type = TopToastType::success});
void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options = {});
void dismissTopToast(const QWidget& context);

// Ends every notice: they speak of what somebody did who is signed in no more.
void dismissNotices(const QWidget& context);

// What failed is being tried again, or has succeeded since: its notice goes as soon as it can have been read.
void letFailuresGo(const QWidget& context);
// What Escape closes now, the uppermost one first: not while a menu or a dialog is open that came later.
bool isFailureInFront(const QWidget& context);
void closeFailure(const QWidget& context);

// A quieter notice at the lower edge, otherwise alike.
void showSnackBar(const QWidget& context, const QString& message, bool isError = false);
