#pragma once

#include "installations/card/card_section.h"

class ElidedLabel;
class InstallationCardState;
class KeyedRows;
struct InstallationEvent;

// What has happened to an installation, the newest first.
class CardHistory : public CardSection {
    Q_OBJECT

public:
    explicit CardHistory(InstallationCardState& card);

private:
    void refresh();

    InstallationCardState& card_;
    ElidedLabel* nothing_;
    KeyedRows* events_;
};

// "Рустам Галиев · 12.03.2026 14:05 · Причина: нет лифта"
QString eventDetails(const InstallationEvent& event);
