#pragma once

#include "api/api_reply.h"
#include "core/task.h"

enum class DocumentAction { open, preview, print, save };

// Everything that a state knows of files, windows and printers. A test notes what came.
class DocumentOutlet {
public:
    virtual ~DocumentOutlet() = default;
    // Ready when its last dialog has closed. False: the member has cancelled. Throws what he must be told.
    virtual Task<bool> deliver(DocumentAction action, DownloadedFile file) = 0;
};
