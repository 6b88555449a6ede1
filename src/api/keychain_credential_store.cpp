#include "api/keychain_credential_store.h"

#include "core/answer.h"

#include <QCoreApplication>
#include <qt6keychain/keychain.h>

using namespace Qt::StringLiterals;

// Tests run under another name, so that they never touch the secrets of the person who runs them.
static QString service()
{
    return QCoreApplication::organizationName();
}

Task<KeychainCredentialStore::Reply> KeychainCredentialStore::ask(QKeychain::Job* job)
{
    const auto reply = std::make_shared<Answer<Reply>>();
    connect(job, &QKeychain::Job::finished, this, [this, reply](QKeychain::Job* done) {
        isHanging_ = false;
        const auto* reading = qobject_cast<QKeychain::ReadPasswordJob*>(done);
        reply->give(Reply{done->error(), reading ? reading->textData() : QString()});
    });
    // An overdue job cannot be cancelled: the key ring still writes into it when it answers at last.
    QTimer::singleShot(isHanging_ ? std::chrono::milliseconds(0) : patience_, this, [this, reply] {
        if (!reply->future().isFinished())
            isHanging_ = true;
        reply->give(Reply{QKeychain::OtherError, {}});
    });
    job->start();
    co_return *co_await reply->future();
}

Task<QString> KeychainCredentialStore::read(QString key, QString unanswered)
{
    if (unsaved_.contains(key))
        co_return unsaved_.value(key);
    auto* job = new QKeychain::ReadPasswordJob(service());
    job->setKey(key);
    const Reply reply = co_await ask(job);
    const bool isAnswered = reply.error == QKeychain::NoError || reply.error == QKeychain::EntryNotFound;
    if (!isAnswered)
        qWarning("The key ring cannot be read (error %d)", reply.error);
    co_return unsaved_.contains(key) ? unsaved_.value(key) : isAnswered ? reply.secret : unanswered;
}

Task<bool> KeychainCredentialStore::write(QString key, QString secret)
{
    unsaved_.insert(key, secret);
    QKeychain::Job* job = nullptr;
    if (secret.isEmpty()) {
        job = new QKeychain::DeletePasswordJob(service());
    } else {
        auto* writing = new QKeychain::WritePasswordJob(service());
        writing->setTextData(secret);
        job = writing;
    }
    job->setKey(key);
    const auto isDone = [secret](int error) {
        return error == QKeychain::NoError || (secret.isEmpty() && error == QKeychain::EntryNotFound);
    };
    // Also when it comes too late for the one who waits: from then on other windows may change or remove the entry.
    connect(job, &QKeychain::Job::finished, this, [this, key, secret, isDone](const QKeychain::Job* done) {
        if (isDone(done->error()) && unsaved_.value(key) == secret)
            unsaved_.remove(key);
    });
    const Reply reply = co_await ask(job);
    if (!isDone(reply.error))
        qWarning("The key ring does not keep secrets (error %d): they last until the program ends", reply.error);
    co_return isDone(reply.error);
}
