#pragma once

#include "ui/theme/colors.h"

#include <QString>

class AiProductDraftTab;

// What the server's calculator thinks of a draft, in two words.
struct CoreStatusFacts {
    bool isChecking = false;
    bool hasFailed = false;
    bool isExpired = false; // it says nothing about this draft any more
    bool isPreliminary = false; // the drawing shows things that nobody has said
    QStringList open; // what is missing or wrong, a sentence for each
};

CoreStatusFacts coreStatusFactsOf(const AiProductDraftTab& tab);
QString coreStatusText(const CoreStatusFacts& facts);
QColor UiColors::*coreStatusColor(const CoreStatusFacts& facts);
