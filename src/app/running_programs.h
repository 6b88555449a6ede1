#pragma once

#include <QString>

#include <memory>

class QLockFile;

// The windows of this program that are open on this computer, each a process of its own. They share the stored session
// and the folder of opened documents, which only the last one may clear up.
class RunningPrograms {
public:
    explicit RunningPrograms(const QString& folder);
    ~RunningPrograms();

    void setMember(const QString& id); // who is signed in here; empty: nobody
    bool hasOthers() const;
    bool hasOthersOfMember() const;

private:
    bool isAnyOpen(const QString& files) const;

    QString folder_;
    QString member_;
    std::unique_ptr<QLockFile> mark_; // the system tells whether its process still lives
};
