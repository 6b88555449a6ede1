#pragma once

#include <QByteArray>
#include <QString>

#include <stdexcept>

// Reads and writes whole files. Everything here waits for the disk, which may be a network drive: run it on another
// thread, with QtConcurrent::run. Each throws a FileError.

// Why a file could not be read or written, in words that end a sentence: "Не удалось сохранить: " + ...
class FileError : public std::runtime_error {
public:
    explicit FileError(const QString& reason) : std::runtime_error(reason.toStdString()) { }
};

QByteArray readFile(const QString& path, qint64 mostBytes); // a larger one is refused unread

void makeFolder(const QString& path); // with those above it; nothing when it is there

// False: a file of that name exists, and stays. What could not be written to its end is removed again.
bool writeNewFile(const QString& path, const QByteArray& bytes);

// Takes the place of an existing file in one step: the old one stays until the new one is whole.
void replaceFile(const QString& path, const QByteArray& bytes);
