#pragma once

#include <QString>

// Keeps a file and its folder, which belongs to this program alone, from the other people who use this computer. What
// does not exist yet is made, for a file that is made later could be read until then.
void makePrivate(const QString& path);
