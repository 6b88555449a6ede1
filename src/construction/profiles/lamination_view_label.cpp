#include "construction/profiles/lamination_view_label.h"

using namespace Qt::StringLiterals;

QString stripFinishSideSuffix(const QString& label)
{
    QString name = label;
    for (const QStringView side : {u"снаружи", u"внутри", u"с двух сторон"}) {
        if (name.endsWith(side) && name.size() > side.size() && name.at(name.size() - side.size() - 1).isSpace())
            name = name.chopped(side.size()).trimmed();
    }
    return name.trimmed();
}

QString finishColorName(const ProfileFinish& finish)
{
    const QString color = finish.colorLabel.trimmed();
    return color.isEmpty() ? stripFinishSideSuffix(finish.label.trimmed()) : color;
}

QString laminationColorName(LaminationColor color)
{
    switch (color) {
    case LaminationColor::anthracite:
        return u"Антрацит"_s;
    case LaminationColor::goldenOak:
        return u"Золотой дуб"_s;
    case LaminationColor::mahogany:
        return u"Махагон"_s;
    case LaminationColor::none:
    case LaminationColor::white:
        break;
    }
    return {};
}

QString laminationViewLabelText(const Construction& construction)
{
    const auto text = [](const QString& side, const QString& color) {
        return color.isEmpty() ? QString() : side + u": "_s + color + u". Вид изнутри"_s;
    };
    const std::optional<ProfileFinish>& finish = construction.profileFinish;
    if (finish && finish->finishType != ProfileFinishType::baseWhite && finish->side == LaminationType::outside)
        return text(finish->finishType == ProfileFinishType::acrylicCoating ? u"Акрил снаружи"_s : u"Снаружи"_s,
            finishColorName(*finish));
    if (construction.laminationType == LaminationType::outside)
        return text(u"Снаружи"_s, laminationColorName(construction.lamination));
    return {};
}
