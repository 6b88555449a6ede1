#pragma once

#include "specification/filling/offered_fillings.h"
#include "ui/theme/colors.h"

#include <functional>

// How the many fillings of a production are ordered for people: glass units by what they are good for, the rest by
// kind.

struct FillingGroup {
    QString title;
    QList<int> items; // places in the list that was grouped; never empty
};

QString fillingKindTitle(const ConstructorCatalogItem& filling); // "Сэндвич-панели"
int fillingGroupRank(const QString& title);

// Whether the first of two fillings comes before the second, by their places.
using FillingOrder = std::function<bool(int, int)>;
FillingOrder compareFillingsByLabel(const OfferedFillings& fillings);
// Those that the member took last, then those that are ordered most.
FillingOrder compareFillingsForMenu(const OfferedFillings& fillings, const QStringList& recentIds);

// A glass unit stands in the group of each of its features. A limit keeps the first of each group; what it cuts may
// show among the other glass units.
QList<FillingGroup> groupFillings(const OfferedFillings& fillings, const FillingOrder& order, int limit = 0);

struct FillingTagPalette {
    QColor background;
    QColor headerBackground;
    QColor border;
    QColor accent;
};

std::optional<FillingTagPalette> fillingGroupPalette(const QString& title, const UiColors& colors); // in the menu
FillingTagPalette noFillingPalette(const UiColors& colors);
FillingTagPalette fillingGroupTint(const QString& title, const UiColors& colors); // of a card, stronger
FillingTagPalette commonFillingTint(const UiColors& colors);
