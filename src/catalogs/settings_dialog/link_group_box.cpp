#include "catalogs/settings_dialog/link_group_box.h"

#include "catalogs/settings_dialog/link_row.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

LinkGroupBox::LinkGroupBox(ProfileSettingsState& state)
    : ExpandableBox({}), state_(state), rows_(new KeyedRows({.gap = 25, .hasDividers = true}))
{
    setIcon(u"check_circle_outline"_s);
    body()->addWidget(rows_);
    connect(this, &LinkGroupBox::openChanged, this, &LinkGroupBox::showLinks);
}

void LinkGroupBox::refresh(const LinkGroup& group)
{
    const QString count = u"%1 из %2"_s.arg(group.countEnabledActiveLinks()).arg(group.links.size());
    setTitle(group.source.name);
    setSubtitle(group.source.article.isEmpty() ? count : group.source.article + u" · "_s + count);
    links_ = group.links;
    showLinks();
}

void LinkGroupBox::showLinks()
{
    if (isOpen())
        rows_->show(linkRows(state_, links_));
}
