#include "specification/filling/recent_fillings.h"

#include <QSettings>

using namespace Qt::StringLiterals;

static const QString recentFillingsKey = u"constructor.recent_glass_type_ids.v1"_s;
static constexpr qsizetype mostRecentFillings = 24;

RecentFillings::RecentFillings(QSettings* preferences) : preferences_(preferences)
{
    if (preferences_)
        ids_ = preferences_->value(recentFillingsKey).toStringList();
}

void RecentFillings::rememberRecentGlassType(const QString& id)
{
    if (id.isEmpty())
        return;
    ids_.removeAll(id);
    ids_.prepend(id);
    ids_.resize(std::min(ids_.size(), mostRecentFillings));
    if (preferences_)
        preferences_->setValue(recentFillingsKey, ids_);
}
