/*
 * Writes an access change only after its question has been confirmed.
 */
#include "administration/people/access_change.h"

Task<> askAndWrite(QWidget& screen, PeopleState& state, QString rowId, AccessChange change)
{
    if (co_await confirmDialog(screen, change.question))
        co_await state.run(rowId, change.write);
}
