#pragma once

#include "core/task.h"

#include <QStringList>

class QWidget;

struct PickedFile {
    QByteArray bytes;
    QString name; // without its folder
};

struct FileQuestion {
    QString title; // "Выберите логотип"
    QString kind; // "Картинки"
    QStringList extensions; // "png", "jpg"
    qint64 mostBytes = 20 * 1024 * 1024;
};

// Lets the member choose a file in the system's dialog and reads it. Nothing: he cancelled. Throws a FileError when it
// is larger or cannot be read.
Task<std::optional<PickedFile>> pickFile(QWidget& screen, FileQuestion question);

// How the system's dialogs name a kind of files: "Картинки (*.png *.jpg)".
QString fileFilter(const QString& kind, const QStringList& extensions);
