#pragma once

#include "core/files.h"
#include "documents/document_outlet.h"

#include <QStringList>

#include <utility>

// Notes the documents that came instead of showing or saving them.
class NotedOutlet : public DocumentOutlet {
public:
    Task<bool> deliver(DocumentAction /*action*/, DownloadedFile file) override
    {
        if (!failure.isEmpty())
            throw FileError(std::exchange(failure, {}));
        names << file.fileName;
        co_return !isCancelled;
    }

    QStringList names;
    QString failure;
    bool isCancelled = false;
};
