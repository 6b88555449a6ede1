#include "api/cipher.h"

#include <memory>
#include <openssl/evp.h>
#include <openssl/rand.h>
#include <stdexcept>

namespace {

constexpr int nonceSize = 12;
constexpr int macSize = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

const uchar* bytes(const QByteArray& text)
{
    return reinterpret_cast<const uchar*>(text.constData());
}

uchar* bytes(QByteArray& text)
{
    return reinterpret_cast<uchar*>(text.data());
}

void require(bool isDone)
{
    if (!isDone)
        throw std::runtime_error("The cipher does not work");
}

} // namespace

QByteArray randomBytes(int count)
{
    QByteArray random(count, Qt::Uninitialized);
    require(RAND_bytes(bytes(random), count) == 1);
    return random;
}

SealedText seal(const QByteArray& text, const QByteArray& key)
{
    require(key.size() == cipherKeySize);
    SealedText sealed{.text = QByteArray(text.size(), Qt::Uninitialized),
        .nonce = randomBytes(nonceSize),
        .mac = QByteArray(macSize, Qt::Uninitialized)};
    const Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int written = 0;
    require(EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(sealed.nonce)) == 1);
    require(EVP_EncryptUpdate(context.get(), bytes(sealed.text), &written, bytes(text), int(text.size())) == 1);
    require(EVP_EncryptFinal_ex(context.get(), bytes(sealed.text) + written, &written) == 1);
    require(EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, macSize, bytes(sealed.mac)) == 1);
    return sealed;
}

std::optional<QByteArray> unseal(const SealedText& sealed, const QByteArray& key)
{
    if (key.size() != cipherKeySize || sealed.nonce.size() != nonceSize || sealed.mac.size() != macSize)
        return std::nullopt;
    QByteArray text(sealed.text.size(), Qt::Uninitialized);
    QByteArray mac = sealed.mac; // OpenSSL wants it writable
    const Context context(EVP_CIPHER_CTX_new(), &EVP_CIPHER_CTX_free);
    int written = 0;
    const bool isRight =
        EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, bytes(key), bytes(sealed.nonce)) == 1
        && EVP_DecryptUpdate(context.get(), bytes(text), &written, bytes(sealed.text), int(sealed.text.size())) == 1
        && EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, macSize, bytes(mac)) == 1
        && EVP_DecryptFinal_ex(context.get(), bytes(text) + written, &written) == 1;
    return isRight ? std::optional(text) : std::nullopt;
}
