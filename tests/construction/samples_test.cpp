#include "core/json.h"
#include "samples/sample_constructions.h"

#include <QSet>

#include <gtest/gtest.h>

namespace samples_test {

using namespace Qt::StringLiterals;

// The samples cover every kind of construction: what is lost on the way to the server and back shows here.
TEST(Samples, comeBackAsTheyWereWritten)
{
    QSet<QString> names;
    for (const auto& [name, construction] : sampleConstructions()) {
        const QByteArray text = encodeJson(construction.toJson(false));
        const Construction again = Construction::fromJson(decodeJson(text).toObject());
        EXPECT_EQ(again, construction) << qPrintable(name);
        EXPECT_EQ(encodeJson(again.toJson(false)), text) << qPrintable(name);
        names.insert(name);
    }
    EXPECT_EQ(names.size(), sampleConstructions().size());
    EXPECT_GE(names.size(), 25);
    EXPECT_THROW(sampleConstruction(u"none"), FormatError);
}

} // namespace samples_test
