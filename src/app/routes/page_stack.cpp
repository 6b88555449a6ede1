#include "app/routes/page_stack.h"

#include <algorithm>

const OpenPage* PageStack::entryOf(const Page* page) const
{
    const auto found = std::ranges::find(pages_, page, &OpenPage::page);
    return found == pages_.end() ? nullptr : &*found;
}

void PageStack::add(OpenPage page)
{
    page.focus = page.page->focusWidget(); // Qt forgets it when the page moves in
    view_->addWidget(page.page);
    pages_.append(std::move(page));
}

void PageStack::close(const Page* page)
{
    const auto found = std::ranges::find(pages_, page, &OpenPage::page);
    if (found == pages_.end())
        return;
    Page* closed = found->page;
    pages_.erase(found);
    view_->removeWidget(closed);
    closed->hide();
    closed->deleteLater(); // its answer is nothing, unless it gave one
}

void PageStack::closeAll(const Page* exceptFor)
{
    for (const OpenPage& one : QList(pages_))
        if (one.page != exceptFor)
            close(one.page);
}

bool PageStack::keepOnly(const QString& key, const Location& location, const std::any& extra)
{
    const auto same = std::ranges::find(pages_, key, &OpenPage::key);
    closeAll(same == pages_.end() ? nullptr : same->page);
    if (pages_.isEmpty())
        return false;
    OpenPage& kept = pages_.first();
    kept.isPushed = false;
    // A link to something on the page ("?installation_id=7") leads there each time it is followed.
    if (kept.location.text() != location.text() || extra.has_value() || !location.query.isEmpty()) {
        kept.location = location;
        kept.extra = extra;
        kept.page->locationChanged(location.text(), extra);
    }
    return true;
}
