#pragma once

#include <QByteArray>

#include <optional>

// AES-256-GCM: the tag tells an altered text or a wrong key from the right one.

struct SealedText {
    QByteArray text; // as long as the plain one
    QByteArray nonce; // 12 bytes, new for every text
    QByteArray mac; // 16 bytes
};

constexpr int cipherKeySize = 32;

QByteArray randomBytes(int count);
SealedText seal(const QByteArray& text, const QByteArray& key); // the key has cipherKeySize bytes
std::optional<QByteArray> unseal(const SealedText& sealed, const QByteArray& key);
