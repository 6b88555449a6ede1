#pragma once

#include <QString>

class QPrinter;

// What the systems do in different ways with files of the member.

// Opens the folder of the file, with the file selected where the system can. False: nothing was started.
bool showInFolder(const QString& path);

// Where documents lie that are only looked at.
QString temporaryDocumentsFolder();

// Whether the system takes a name of this length, with some more letters for a number or a time.
bool isShortEnough(const QString& fileName);

// Whether the print dialog opens. Where it doesn't, nobody would ever answer.
bool canChoosePrinter(const QPrinter& printer);

// Whether it is no machine, but asks under which name it shall write a file once the printing begins.
bool asksForFile(const QPrinter& printer);
