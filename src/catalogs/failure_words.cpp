#include "catalogs/failure_words.h"

#include "api/api_reply.h"

using namespace Qt::StringLiterals;

QString wordsOfFailure(const std::exception& failure, const QString& whatFailed)
{
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    return refusal && refusal->hasServersWords ? refusal->message : whatFailed + u": "_s + failureText(failure);
}
