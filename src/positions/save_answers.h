#pragma once

#include "api/api_reply.h"

// What the server's answers to a save mean for the member.

// Why a position or an assembled one was refused, in words.
QString saveErrorMessage(const std::exception& failure);

// What the server's check of an assembled position says against finishing it: its "blockers".
QString assemblyCompletionBlockersText(const QJsonObject& preview);
