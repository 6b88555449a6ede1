#pragma once

#include <QStringList>

#include <span>
#include <typeinfo>

// What the compiler and the system know of an error. Each system has its own file.

QString readableNameOf(const std::type_info& type); // ApiException

// Where the program is right now, innermost call first. Answers how many calls it found room for.
int currentPlaces(std::span<void*> places);
// "rivton.exe+0x1a2b0". With the symbols that were kept of the build the offsets give function and line.
QStringList namesOf(std::span<void* const> places);
