#include "installations/card/card_menus.h"

#include "installations/card/installation_card_state.h"

CardMenus::CardMenus(InstallationCardState& card) : card_(card)
{
    connect(&card_, &InstallationCardState::changed, this, &CardMenus::refresh);
    refresh();
}

void CardMenus::refresh()
{
    setVisible(!card_.isNew());
}
