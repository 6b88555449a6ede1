#pragma once

#include "api/api_reply.h"

#include <chrono>

class QWidget;

// Where documents go on the member's computer. All are PDFs, whatever the server calls them. What fails throws a
// FileError that names the reason.

// The member's Documents. Tests put a folder of their own here.
QString& documentsFolder();

// "Rivton" inside of Documents, made when it is missing.
Task<QString> quickSaveFolder();
// Under the next free name, "КП.pdf", "КП (2).pdf": no file is ever overwritten. Answers the path.
Task<QString> quickSaveDocument(DownloadedFile file);
// Where the member chooses; nothing when he cancelled.
Task<std::optional<QString>> saveDocumentAs(QWidget& screen, DownloadedFile file);

// False: the file is gone, or no program took it.
bool revealInExplorer(const QString& path);
bool openFileWithSystem(const QString& path);

// Opens a document that nobody asked to keep, in the system's own program. It belongs to no screen and runs to its end.
// False: no program took it.
Task<bool> openPdfTemporarily(DownloadedFile file);
QString writeTemporaryPdf(const DownloadedFile& file); // removes what is left of earlier ones; waits for the disk
void deleteTemporaryFile(const QString& path);
// Those of this age and older. Without one all of them: they hold prices, and the next member may sit down.
void removeTemporaryDocuments(std::chrono::seconds age = {});
inline std::chrono::milliseconds temporaryFileLife = std::chrono::minutes(30); // a test shortens it
