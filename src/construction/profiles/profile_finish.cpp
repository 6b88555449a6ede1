#include "construction/profiles/profile_finish.h"

#include "core/codes.h"
#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

constexpr Code<ProfileFinishType> finishTypes[] = {
    {ProfileFinishType::baseWhite, "base_white"_L1},
    {ProfileFinishType::filmLamination, "film_lamination"_L1},
    {ProfileFinishType::acrylicCoating, "acrylic_coating"_L1},
    {ProfileFinishType::paint, "paint"_L1},
};
static_assert(isComplete(finishTypes));

constexpr Code<ProfileFinishApplicationSource> finishSources[] = {
    {ProfileFinishApplicationSource::supplierProfile, "supplier_profile"_L1},
    {ProfileFinishApplicationSource::productionLamination, "production_lamination"_L1},
    {ProfileFinishApplicationSource::productionPainting, "production_painting"_L1},
};
static_assert(isComplete(finishSources));

} // namespace

ProfileFinishType profileFinishTypeNamed(QStringView name)
{
    return memberOf(finishTypes, name).value_or(ProfileFinishType::baseWhite);
}

ProfileFinishApplicationSource profileFinishSourceNamed(QStringView name)
{
    return memberOf(finishSources, name).value_or(ProfileFinishApplicationSource::supplierProfile);
}

ProfileFinish ProfileFinish::fromJson(const QJsonObject& json)
{
    return {
        .code = textOr(json.value(u"code"), u"base_white"_s),
        .label = textOr(json.value(u"label"), u"Белый ПВХ"_s),
        .finishType = profileFinishTypeNamed(textOf(json, u"finishType")),
        .applicationSource = profileFinishSourceNamed(textOf(json, u"applicationSource")),
        .side = laminationTypeNamed(textOf(json, u"side")),
        .colorCode = textOf(json, u"colorCode"),
        .colorLabel = textOf(json, u"colorLabel"),
        .priceBasis = textOr(json.value(u"priceBasis"), u"unknown"_s),
        .supplierArticlePattern = textOf(json, u"supplierArticlePattern"),
    };
}

QJsonObject ProfileFinish::toJson() const
{
    QJsonObject json{
        {u"applicationSource"_s, codeOf(finishSources, applicationSource)},
        {u"code"_s, code},
        {u"finishType"_s, codeOf(finishTypes, finishType)},
        {u"label"_s, label},
        {u"priceBasis"_s, priceBasis},
        {u"side"_s, nameOf(side)},
    };
    insertIfSet(json, u"colorCode", colorCode);
    insertIfSet(json, u"colorLabel", colorLabel);
    insertIfSet(json, u"supplierArticlePattern", supplierArticlePattern);
    return json;
}
