#include "ui/dialogs/sending_dialog.h"

#include "ui/controls/note_box.h"
#include "ui/element_key.h"

#include <QVBoxLayout>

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
