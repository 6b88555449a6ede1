#pragma once

#include <QString>

#include <memory>

class QLockFile;

// The windows of this program that are open on this computer, each a process of its own. They may share a session of
// the server, and share the folder of opened documents: only the last one ends or clears up. What is stored for the
// next start never waits for another window.
class RunningPrograms {
public:
    explicit RunningPrograms(const QString& folder);
    ~RunningPrograms();

    // The one that is used here, as all its windows call it; empty: none. "own-support" uses "own", too.
    void setSession(const QString& name);
    bool hasOthers() const;
    bool hasOthersOfSession() const;

private:
    bool isAnyOpen(const QString& files) const;

    QString folder_;
    QString session_;
    std::unique_ptr<QLockFile> mark_; // the system lets go of it when its process ends
};
