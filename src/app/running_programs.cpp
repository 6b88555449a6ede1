#include "app/running_programs.h"

#include <QCryptographicHash>
#include <QDir>
#include <QLockFile>
#include <QUuid>

using namespace Qt::StringLiterals;

static QString markOf(const QString& memberId)
{
    return QString::fromLatin1(
        QCryptographicHash::hash(memberId.toUtf8(), QCryptographicHash::Sha256).toHex().left(16));
}

RunningPrograms::RunningPrograms(const QString& folder) : folder_(folder)
{
    QDir().mkpath(folder_);
    setMember({});
}

RunningPrograms::~RunningPrograms() = default;

void RunningPrograms::setMember(const QString& id)
{
    if (mark_ && id == member_)
        return;
    member_ = id;
    const QString name = markOf(id) + u'-' + QUuid::createUuid().toString(QUuid::Id128) + u".lock"_s;
    auto mark = std::make_unique<QLockFile>(QDir(folder_).filePath(name));
    mark->setStaleLockTime(0); // however long it is open
    mark->tryLock(0);
    mark_ = std::move(mark);
}

bool RunningPrograms::hasOthers() const
{
    return isAnyOpen(u"*.lock"_s);
}

bool RunningPrograms::hasOthersOfMember() const
{
    return !member_.isEmpty() && isAnyOpen(markOf(member_) + u"-*.lock"_s);
}

// The mark of a program that ended without a word can be taken, and goes with that.
bool RunningPrograms::isAnyOpen(const QString& files) const
{
    for (const QFileInfo& file : QDir(folder_).entryInfoList({files}, QDir::Files)) {
        if (file.fileName() == QFileInfo(mark_->fileName()).fileName())
            continue;
        QLockFile mark(file.filePath());
        mark.setStaleLockTime(0);
        if (!mark.tryLock(0))
            return true;
    }
    return false;
}
