#include "ui/dialogs/sending_dialog.h"

#include "ui/controls/note_box.h"
#include "ui/dialogs/record_dialog.h"
#include "ui/element_key.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

#include <algorithm>

using namespace Qt::StringLiterals;

ColleaguesText::ColleaguesText(Dialog& form) : note_(setElementKey(new NoteBox, u"colleagues-text"_s))
{
    note_->hide();
    form.body()->addWidget(note_);
}

bool ColleaguesText::showNew(const QString& text)
{
    if (text.isEmpty() || text == seen_)
        return false;
    seen_ = text;
    note_->set(savedByColleague(text));
    note_->show();
    return true;
}

// "Ширина, мм" among the labels is the field "Ширина" with "мм" inside, "Клиент" the field "Клиент *".
static bool isLabelOf(const TextField& field, const QString& label)
{
    const QString shown = field.label().section(u'*', 0, 0).trimmed();
    return !shown.isEmpty() && (label == shown || label.startsWith(shown + u", "_s));
}

void showRefusedFields(const QWidget& form, const QList<RefusedField>& refused)
{
    if (refused.isEmpty())
        return; // what has failed otherwise says nothing about the fields
    QList<FieldProblem> problems;
    for (TextField* field : form.findChildren<TextField*>()) {
        const auto isIt = [field](const RefusedField& one) { return isLabelOf(*field, one.label); };
        const auto found = std::ranges::find_if(refused, isIt);
        const QString words = found == refused.end() ? QString()
            : found->words.isEmpty()                 ? u"Сервер не принял это значение"_s
                                                     : found->words;
        problems.append({field, words}); // none: an older mark goes
    }
    showProblems(problems);
}
