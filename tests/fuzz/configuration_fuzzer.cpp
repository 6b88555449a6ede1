#include "construction/edits/mirror.h"
#include "construction/geometry/pane_layout.h"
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
    std::optional<Construction> read;
    try {
        const QJsonObject json = decodeJson(QByteArray(data, qsizetype(size))).toObject();
        constructionFromPositionRecord(json);
        read = Construction::fromJson(json);
    } catch (const FormatError&) {
    }
    if (!read)
        return 0;
    // From here on nothing may be refused any more: people could not save what they opened. The first time may still
    // complete it: the leaves of a door get their mark, a negative zero its sign off.
    const Construction settled = writtenAndRead(*read);
    if (encodeJson(writtenAndRead(settled).toJson(false)) != encodeJson(settled.toJson(false)))
        std::abort();
    writtenAndRead(mirrorConstruction(settled));
    scaled(layoutPanes(settled, frameGeometry(settled, {})), 0.5);
    return 0;
}
