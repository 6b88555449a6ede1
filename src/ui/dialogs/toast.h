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
    std::chrono::milliseconds duration{2000};
};

// A short notice at the top of the window, over everything else. A newer one takes its place. Clicks go through it,
// unless it carries an action. Outside a window of ours nothing happens.
//
//     showTopToast(*this, u"Заказ сохранён"_s, {.type = TopToastType::success});
void showTopToast(const QWidget& context, const QString& message, const TopToastOptions& options = {});
void dismissTopToast(const QWidget& context);

// Ends every notice: they speak of what somebody did who is signed in no more.
void dismissNotices(const QWidget& context);

// A quieter notice at the lower edge, for 4 s.
void showSnackBar(const QWidget& context, const QString& message, bool isError = false);
