#include "installations/card/card_works.h"

#include "installations/card/installation_card_state.h"

using namespace Qt::StringLiterals;

CardWorks::CardWorks(InstallationCardState& card)
    : CardSection(u"handyman"_s, u"Работы и материалы"_s, u"Цена и затраты пересчитываются сервером"_s), card_(card)
{
    connect(&card_, &InstallationCardState::changed, this, &CardWorks::refresh);
    refresh();
}

void CardWorks::refresh() { }
