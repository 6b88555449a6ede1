#pragma once

#include "core/task.h"
#include "ui/controls/icon_button.h"
#include "ui/dialogs/sending_dialog.h"
#include "ui/overlays/popup_list.h"

#include <functional>
#include <optional>

// The dialogs that ask or tell one thing. Each belongs to the widget that asks, and ends with it.

struct Confirmation {
    QString title; // mostly a question: "Удалить заказ?"
    QString text = {};
    QString confirmText = QStringLiteral("Продолжить"); // a verb that names what happens
    QString confirmIcon = {};
    QString cancelText = QStringLiteral("Отмена");
    QString confirmKey = {};
    bool isDestructive = false;
    int width = 420;
};

// True only when the confirm button was pressed.
Task<bool> confirmDialog(QWidget& opener, Confirmation question);

// A question that makes sense only while `holds`: it goes when that ends, and the answer is nothing then.
Task<std::optional<bool>> confirmWhile(QWidget& opener, std::function<bool()> holds, Confirmation question);

// The one question before something unsaved is lost by accident: Escape in a dialog, the way back from a page. True: it
// may go. "Отмена" and a cross are decisions and ask nothing. `deed` is what the member is about to do.
Task<bool> confirmLeaving(QWidget& form, QString deed = QStringLiteral("Закрыть"));

struct Prompt {
    QString title;
    QString text = {};
    QString warning = {}; // in a box of its own
    QString warningKey = {};
    QString label = {}; // of the field
    QString help = {}; // below it
    QString hint = {};
    QString value = {}; // at first
    QString suffix = {};
    bool isWholeNumber = false; // takes digits only
    QString confirmText = QStringLiteral("Сохранить");
    QString confirmIcon = {};
    QString cancelText = QStringLiteral("Отмена");
    QString fieldKey = {};
    QString confirmKey = {};
    QString missingText = {}; // refuses an empty answer with these words; without them an empty text is an answer
    std::function<QString(const QString&)> check = {}; // what is wrong with the trimmed text, or nothing
    int lines = 1;
    int limit = 0; // characters
    bool isDestructive = false;
    int width = 420;
    Sending<QString> sending = {}; // when the text goes to the server: the question stays until it has arrived
};

// The trimmed text, or nothing when the dialog was closed otherwise.
Task<std::optional<QString>> promptDialog(QWidget& opener, Prompt question);

struct ChoiceQuestion {
    QString title;
    QString text = {};
    QList<PopupRow> rows; // `isCurrent` marks the present one
    QString cancelText = QStringLiteral("Отмена");
    QString key = {}; // of the dialog
    int width = 420;
};

// The index of the row that was pressed.
Task<std::optional<int>> choiceDialog(QWidget& opener, ChoiceQuestion question);

// Something to read, with "Понятно".
Task<> infoDialog(QWidget& opener, QString title, QString text);

// A question mark that opens such a text.
class HelpButton : public IconButton {
    Q_OBJECT

public:
    HelpButton(const QString& title, const QString& text, QWidget* parent = nullptr);
};
