#include "installations/card/card_assignment.h"

#include "installations/card/installation_card_state.h"

using namespace Qt::StringLiterals;

CardAssignment::CardAssignment(InstallationCardState& card)
    : CardSection(u"assignment"_s, u"Техническое задание"_s, u"Условия, работы и критерии приёмки"_s), card_(card)
{
    connect(&card_, &InstallationCardState::changed, this, &CardAssignment::refresh);
    refresh();
}

void CardAssignment::refresh() { }
