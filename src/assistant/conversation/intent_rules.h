#pragma once

#include "editing/constructor_store.h"

// What a message asks for, told from its words alone. Pure functions: any text gives a result.

bool isNonProductTopic(const QString& normalizedText); // orders, offers, documents, people, statics, delivery …
bool isNewProductRequest(const QString& text); // "новое окно 1300 на 1400", "с нуля"
// "продолжим черновик: сделай ширину 1500": the rest after the command, which may be empty.
std::optional<QString> matchResumeCommand(const QString& text);
std::optional<ConstructorMullionDistribution> matchEqualizeCommand(const QString& text); // "равно по стеклу"
bool isDraftQuestion(const QString& text); // about what the draft consists of; changes nothing
bool isDraftEditMessage(const QString& text, bool hasLiveDraft);
