#pragma once

#include "demo/assistant/assistant.h"

#include <QRegularExpression>

QRegularExpression wordPattern(const QString& pattern); // \w and \b know Cyrillic letters
bool says(const QString& text, const QString& pattern);

// Writes into the intent, and notes what was understood and from which words.
class IntentWriter {
public:
    IntentWriter(DemoReading& reading, QString requestId) : reading_(reading), requestId_(std::move(requestId)) { }

    void set(const QString& field, const QJsonValue& value, const QString& summary, const QString& excerpt);
    void miss(const QString& hint) { reading_.missed << hint; }
    const QJsonObject& intent() const { return reading_.intent; }

private:
    DemoReading& reading_;
    QString requestId_;
};

// How the window is divided, and how each section opens. The text is in small letters.
void readSectionWords(IntentWriter& intent, QString text);
