#include "demo/assistant/workspace_answer.h"

#include "construction/position_summary.h"
#include "core/text.h"
#include "demo/documents/workshop_parts.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

bool asks(const QString& text, const QString& words)
{
    return QRegularExpression(words).match(text).hasMatch();
}

QString kindOf(const QString& text)
{
    const bool isAboutHardware = asks(text, u"фурнитур|комплектующ|петл|цапф|ответн"_s);
    if (asks(text, u"цен|стоит|стоим|закуп|почем|почём"_s) || text.contains(u"себестоим"_s))
        return isAboutHardware ? u"hardware_purchase_prices"_s : u"material_purchase_prices"_s;
    if (isAboutHardware && asks(text, u"состав|комплектующ|петл|цапф|ответн|артикул|перечисл|из чего"_s))
        return u"hardware_bom"_s;
    if (asks(text, u"материал|из чего"_s))
        return u"materials"_s;
    if (isAboutHardware || asks(text, u"профил|стекл|цвет|отделк|ламинац|рам|импост|армир|штапик|бренд|производител"_s))
        return u"selected_assets"_s;
    if (asks(text,
            u"вес|масс|размер|ширин|высот|створк|открыван|схем|готов|блокер|техническ|конфигурац|параметр|"
            u"характеристик|состав|окн|издел|конструкц"_s))
        return u"technical_summary"_s;
    return u"unsupported"_s;
}

QString labelIn(const QJsonObject& summary, QStringView part)
{
    const QString label = textOf(objectOf(summary, part), u"label");
    return label.isEmpty() ? u"не выбрано"_s : label;
}

// Only what was asked for, else all four.
QString selectedAssets(const QString& text, const QJsonObject& summary)
{
    const struct {
        QString words, name, part;
    } assets[] = {{u"профил|рам|импост|армир|штапик"_s, u"Профиль"_s, u"profile"_s},
        {u"стекл"_s, u"Стеклопакет"_s, u"glass"_s}, {u"фурнитур"_s, u"Фурнитура"_s, u"hardware"_s},
        {u"цвет|отделк|ламинац"_s, u"Отделка"_s, u"finish"_s}};
    QStringList asked, all;
    for (const auto& asset : assets) {
        all << u"%1: %2"_s.arg(asset.name, labelIn(summary, asset.part));
        if (asks(text, asset.words))
            asked << all.last();
    }
    return (asked.isEmpty() ? all : asked).join(u". "_s) + u'.';
}

QString issueText(const QJsonArray& issues, QStringView code)
{
    for (const QJsonObject& issue : objectsOf(issues))
        if (textOf(issue, u"code") == code)
            return textOf(issue, u"message");
    return {};
}

QString technicalSummary(const QString& text, const DemoWorkspace& workspace)
{
    const QString weight = issueText(workspace.issues, u"position_weight");
    if (asks(text, u"вес|масс"_s))
        return weight;
    QStringList reasons;
    for (const QJsonObject& reason : objectsOf(listOf(workspace.readiness, u"reasons")))
        reasons << textOf(reason, u"message");
    const QString readiness = reasons.isEmpty() ? u"Замечаний нет."_s : reasons.join(u' ');
    if (asks(text, u"готов|блокер"_s))
        return readiness;
    const PositionSummary summary = buildPositionSummary(workspace.construction);
    return u"%1. %2. %3 %4"_s.arg(summary.title, summary.constructionLine, weight, readiness);
}

QString materials(const Construction& construction)
{
    const DemoWorkshopParts parts = workshopPartsOf(construction);
    double glass = 0;
    for (const DemoGlassUnit& unit : parts.glass)
        glass += unit.squareMetres();
    return u"Профиль %1 м, армирование %2 м, штапик %3 м, стеклопакеты %4 м²."_s.arg(
        formatNumber(metresOf(parts.profiles), 1, 1), formatNumber(metresOf(parts.reinforcement), 1, 1),
        formatNumber(metresOf(parts.beads), 1, 1), formatNumber(glass, 1, 2));
}

QString pricesIn(const QJsonObject& prices, const QString& what)
{
    if (textOf(prices, u"access") == "hidden"_L1)
        return textOf(prices, u"message");
    const QString status = textOf(prices, u"status");
    if (status == "complete"_L1)
        return u"%1: %2."_s.arg(what, formatMoney(numberOf(prices, u"total_purchase_price"), 0, 2));
    return status == "not_applicable"_L1 ? u"Фурнитура не выбрана."_s
                                         : u"%1: не на все артикулы есть закупочная цена."_s.arg(what);
}

QString hardwareBom(const QJsonObject& hardware)
{
    const qsizetype count = listOf(hardware, u"lines").size();
    return count == 0 ? u"Фурнитура не выбрана."_s
                      : u"Фурнитура %1: %2."_s.arg(
                          labelIn(hardware, u"system"), russianCountPhrase(count, u"позиция", u"позиции", u"позиций"));
}

} // namespace

DemoWorkspaceAnswer answerAboutWorkspace(const DemoWorkspaceQuestion& question)
{
    const QString text = question.text.toLower(), kind = kindOf(text);
    DemoWorkspaceAnswer answer{.kind = kind,
        .summary = workspaceSummary(question),
        .hardware = workspaceHardware(question, kind == "hardware_purchase_prices"_L1),
        .materialCosts = workspaceMaterialCosts(question, kind == "material_purchase_prices"_L1)};
    if (kind == "unsupported"_L1) {
        answer.outcome = kind;
        answer.message = u"Спросите о размерах, профиле, стеклопакете, фурнитуре, материалах или массе этого окна."_s;
    } else if (kind == "technical_summary"_L1)
        answer.message = technicalSummary(text, question.workspace);
    else if (kind == "selected_assets"_L1)
        answer.message = selectedAssets(text, answer.summary);
    else if (kind == "materials"_L1)
        answer.message = materials(question.workspace.construction);
    else if (kind == "hardware_bom"_L1)
        answer.message = hardwareBom(answer.hardware);
    else if (kind == "hardware_purchase_prices"_L1)
        answer.message = pricesIn(answer.hardware.value("purchase"_L1).toObject(), u"Закупка фурнитуры"_s);
    else
        answer.message = pricesIn(answer.materialCosts, u"Себестоимость материалов"_s);
    return answer;
}
