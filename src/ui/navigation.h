#pragma once

#include "core/answer.h"

#include <QWidget>

#include <any>
#include <functional>

// One page on the screen. It can stand in two branches at once, so nothing belongs to a route, all to the page.
class Page : public QWidget {
    Q_OBJECT

public:
    using QWidget::QWidget;
    Answer<std::any> answer; // for the page that pushed this one
    // False: the page leaves by itself later, or stays. Asked on "back", not when the session ends.
    virtual bool prepareToLeave(const std::any& /*result*/) { return true; }
    // Another page takes its place: what was clicked last reaches the server first. False: it was refused, the member
    // has been told, and the page stays.
    virtual Task<bool> finishWrites() { co_return true; }
    // Something that a member would miss. The way back and the closing of the window ask before it is lost; "Отмена" is
    // a decision: it leaves with `back(page, {}, true)`.
    virtual bool hasUnsavedWork() const { return false; }
    // The same page was asked for again at another location, or for something on it ("?installation_id=7").
    virtual void locationChanged(const QString& /*location*/, const std::any& /*extra*/) { }
    // The page is in front again after another one was closed, or its branch was chosen.
    virtual void shown() { }
    // It comes into sight again, and what it shows may have changed on the server meanwhile. A page that stays alive
    // reads it again here: under what is there, and silent when that fails.
    virtual void seenAgain() { }

protected:
    void showEvent(QShowEvent* event) override;

private:
    bool wasSeen_ = false;
};

// How screens move between pages. A feature names another feature's page by its location and never includes it.
class Navigation {
public:
    virtual ~Navigation() = default;

    // Replaces the page in front. `extra` is what the sender already knows, so that the page has something to show.
    virtual void goTo(const QString& location, std::any extra = {}) = 0;
    // Opens it on top; the answer comes when it is closed, and is nothing when it goes without a word.
    virtual QFuture<std::optional<std::any>> push(const QString& location, std::any extra = {}) = 0;
    virtual QFuture<std::optional<std::any>> push(Page* page) = 0;
    virtual void back(Page* page, std::any result = {}, bool isForced = false) = 0;
    virtual bool canPopRoute(const Page* page) const = 0;
    virtual void goHome() = 0; // where this member starts
    virtual QString location() const = 0;
    virtual int sectionChanges() const { return 0; } // grows when another section comes in front

    // What "back" and "cancel" do on a page that may also be the first one.
    void leave(Page* page)
    {
        if (canPopRoute(page))
            back(page);
        else
            goHome();
    }
};
