#pragma once

#include <QList>

class QWidget;

// Enter in one of these fields leads to the next. Only in the last one it presses the main button of the dialog: a form
// that makes something for good is not sent half filled.
//
//     enterLeadsOn({email_, name_, phone_, role_});
void enterLeadsOn(const QList<QWidget*>& fields);
