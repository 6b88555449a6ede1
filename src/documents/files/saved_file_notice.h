#pragma once

#include "api/api_reply.h"

class QWidget;

// Saves the document among the member's documents and tells him where, with the ways to go on from there. True once
// that notice has closed. Throws when the document could not be written.
Task<bool> quickSaveWithNotice(QWidget& screen, DownloadedFile file);

// The notice alone. `file` is what was saved, under the name that it was given.
Task<> showSavedFileNotice(QWidget& screen, DownloadedFile file, QString savedPath);
