#pragma once

// Lets a failed comparison show texts, JSON, sizes and colours as a person reads them. Without it GoogleTest writes
// each letter of a QString as two bytes. Every test file gets it from CMake.

#include <QDebug>

#include <iterator>
#include <ostream>

template <typename Value>
concept ReadableValue = !std::input_or_output_iterator<Value> && requires(QDebug out, const Value& value)
{
    out << value;
};

template <ReadableValue Value> void PrintTo(const Value& value, std::ostream* out)
{
    QString text;
    QDebug(&text).nospace() << value;
    *out << text.toStdString();
}
