#include "app/running_programs.h"

#include <QDir>
#include <QLockFile>
#include <QUuid>

using namespace Qt::StringLiterals;

RunningPrograms::RunningPrograms(const QString& folder) : folder_(folder)
{
    QDir().mkpath(folder_);
    setSession({});
}

RunningPrograms::~RunningPrograms() = default;

void RunningPrograms::setSession(const QString& name)
{
    if (mark_ && name == session_)
        return;
    session_ = name;
    const QString file = name + u'-' + QUuid::createUuid().toString(QUuid::Id128) + u".lock"_s;
    auto mark = std::make_unique<QLockFile>(QDir(folder_).filePath(file));
    mark->tryLock(0);
    mark_ = std::move(mark);
}

bool RunningPrograms::hasOthers() const
{
    return isAnyOpen(u"*.lock"_s);
}

bool RunningPrograms::hasOthersOfSession() const
{
    return !session_.isEmpty() && isAnyOpen(session_ + u"-*.lock"_s);
}

// What a mark says is not asked: after a power cut it is empty, after a change of the computer's name it seems foreign.
// The system refuses to remove it while its process lives.
bool RunningPrograms::isAnyOpen(const QString& files) const
{
    for (const QFileInfo& file : QDir(folder_).entryInfoList({files}, QDir::Files)) {
        const bool isOwn = file.fileName() == QFileInfo(mark_->fileName()).fileName();
        if (!isOwn && !QLockFile(file.filePath()).removeStaleLockFile() && QFile::exists(file.filePath()))
            return true;
    }
    return false;
}
