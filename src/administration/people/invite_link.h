#pragma once

#include <QString>

// The one-time link that opens an account. It always leads to the server that the client talks to: a link that the
// server gave counts only when it does, otherwise one is built from the token. Empty: none can be made.
QString buildInviteLink(const QString& baseUrl, const QString& token, const QString& inviteUrl);
