#include "construction/profiles/lamination.h"

#include "core/codes.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<LaminationColor> colors[] = {
    {LaminationColor::none, "none"_L1},
    {LaminationColor::anthracite, "anthracite"_L1},
    {LaminationColor::goldenOak, "goldenOak"_L1},
    {LaminationColor::mahogany, "mahogany"_L1},
    {LaminationColor::white, "white"_L1},
};
static_assert(isComplete(colors));

constexpr Code<LaminationColor> recordCodes[] = {
    {LaminationColor::none, "none"_L1},
    {LaminationColor::anthracite, "anthracite"_L1},
    {LaminationColor::goldenOak, "golden_oak"_L1},
    {LaminationColor::mahogany, "mahogany"_L1},
};
static_assert(isComplete(recordCodes, LaminationColor::white)); // sent as none

constexpr Code<LaminationType> types[] = {
    {LaminationType::none, "none"_L1},
    {LaminationType::outside, "outside"_L1},
    {LaminationType::inside, "inside"_L1},
    {LaminationType::both, "both"_L1},
};
static_assert(isComplete(types));

} // namespace

QLatin1StringView nameOf(LaminationColor color)
{
    return codeOf(colors, color);
}
LaminationColor laminationColorNamed(QStringView name)
{
    return memberOf(colors, name).value_or(LaminationColor::none);
}

QLatin1StringView recordCodeOf(LaminationColor color)
{
    return codeOf(recordCodes, color == LaminationColor::white ? LaminationColor::none : color);
}

LaminationColor laminationColorOfRecord(QStringView code)
{
    return memberOf(recordCodes, code).value_or(LaminationColor::none);
}

QLatin1StringView nameOf(LaminationType type)
{
    return codeOf(types, type);
}
LaminationType laminationTypeNamed(QStringView name)
{
    return memberOf(types, name).value_or(LaminationType::none);
}
