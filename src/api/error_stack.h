#pragma once

#include <QStringList>

#include <exception>

// The calls that led to the error, innermost first: those of the handler that threw it. For an error from elsewhere,
// as from the standard library's own functions, the calls that lead here.
QStringList stackOf(const std::exception_ptr& error);
