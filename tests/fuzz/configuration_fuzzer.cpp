#include "construction/pane_layout.h"
#include "construction/position_record.h"
#include "core/json.h"

#include <cstdlib>

using namespace Qt::StringLiterals;

namespace {

Construction writtenAndRead(const Construction& construction)
{
    return Construction::fromJson(decodeJson(encodeJson(construction.toJson(false))).toObject());
}

} // namespace

// Whatever the server holds is either refused or read, and what was read once stays as it is from then on.
extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size)
{
    try {
        const QJsonObject json = decodeJson(QByteArray(data, qsizetype(size))).toObject();
        constructionFromPositionRecord(json);
        // The first time may still complete it: the leaves of a door get their mark, a negative zero its sign off.
        const Construction settled = writtenAndRead(Construction::fromJson(json));
        if (encodeJson(writtenAndRead(settled).toJson(false)) != encodeJson(settled.toJson(false)))
            std::abort();
        layoutPanes(settled, frameGeometry(settled, {}, 0.5));
    } catch (const FormatError&) {
    }
    return 0;
}
