#pragma once

#include "app/routes/location.h"
#include "ui/navigation.h"

#include <QPointer>
#include <QStackedWidget>

struct OpenPage {
    Page* page;
    Location location;
    std::any extra = {};
    QString key = {}; // asked for again under the same key the page stays; empty: never
    bool isPushed = false; // "back" leads to the one below
    QPointer<QWidget> focus = {}; // the control that wants it at first
};

// Pages over each other; the last one is in front. Closed pages go from the event loop, so that they may close
// themselves.
class PageStack {
public:
    explicit PageStack(QStackedWidget* view = nullptr) : view_(view) { }

    QStackedWidget* view() const { return view_; }
    const QList<OpenPage>& pages() const { return pages_; }
    bool isEmpty() const { return pages_.isEmpty(); }
    const OpenPage* front() const { return pages_.isEmpty() ? nullptr : &pages_.last(); }
    const OpenPage* entryOf(const Page* page) const;

    void add(OpenPage page);
    void close(const Page* page);
    // Closes all pages but the one with that key, which takes the new place. False: there is none.
    bool keepOnly(const QString& key, const Location& location, const std::any& extra);
    void closeAll(const Page* exceptFor = nullptr);

private:
    QStackedWidget* view_;
    QList<OpenPage> pages_;
};
