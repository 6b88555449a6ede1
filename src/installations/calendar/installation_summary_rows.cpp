#include "installations/calendar/installation_summary_rows.h"

#include "core/text.h"
#include "installations/records/technical_assignment.h"

#include <array>

using namespace Qt::StringLiterals;

QString siteText(const InstallationSummary& installation)
{
    QStringList parts{installation.address};
    if (installation.floor)
        parts << u"этаж "_s + QString::number(*installation.floor);
    if (installation.hasElevator)
        parts << (*installation.hasElevator ? u"есть лифт"_s : u"без лифта"_s);
    return parts.join(u" · "_s);
}

static QString productText(const QJsonObject& product)
{
    const QString none = u"—"_s;
    return u"Поз. "_s + textOr(product.value("position_number"_L1), none) + u" · "_s
        + textOr(product.value("width_mm"_L1), none) + u'×' + textOr(product.value("height_mm"_L1), none) + u" мм · "_s
        + textOr(product.value("quantity"_L1), u"0"_s) + u" шт."_s;
}

QList<InstallationSummaryRow> orderProductRows(const InstallationSummary& installation)
{
    const QString icon = u"window"_s;
    const QJsonObject order = objectOf(installation.raw, u"order");
    if (!order.value("products"_L1).isArray())
        return {{icon, u"Изделий: "_s + textOr(order.value("product_units"_L1), u"0"_s)}};
    QList<InstallationSummaryRow> rows;
    for (const QJsonObject& product : objectsOf(listOf(order, u"products")))
        rows.append({icon, productText(product)});
    return rows;
}

QList<InstallationSummaryRow> assignmentSectionRows(const InstallationRecord& record)
{
    static const std::array<std::pair<QString, QString>, 5> sections{
        {{u"access_conditions"_s, u"Доступ и подготовка"_s}, {u"work_scope"_s, u"Состав работ"_s},
            {u"special_requirements"_s, u"Особые требования"_s}, {u"acceptance_requirements"_s, u"Сдача результата"_s},
            {u"additional_notes"_s, u"Дополнительно"_s}}};
    const QString icon = u"assignment"_s;
    const QJsonObject assignment = withPresentKeys(record.technicalAssignment);
    QList<InstallationSummaryRow> rows;
    for (const auto& [key, label] : sections)
        if (const QString text = trimmedTextOf(assignment, key); !text.isEmpty())
            rows.append({icon, label + u": "_s + text});
    for (const QJsonObject& item : objectsOf(listOf(record.technicalAssignment, u"checklist")))
        if (const QString label = trimmedTextOf(item, u"label"); !label.isEmpty())
            rows.append({isTrue(item, u"is_done") ? u"check_box"_s : u"check_box_outline_blank"_s, label});
    if (rows.isEmpty())
        rows.append({icon, u"Техническое задание не заполнено"_s});
    return rows;
}

QList<InstallationSummaryRow> lineRows(const InstallationRecord& record)
{
    QList<InstallationSummaryRow> rows;
    for (const InstallationLine& line : record.lines) {
        const bool isMaterial = line.kind == InstallationLineKind::material;
        rows.append({isMaterial ? u"inventory_2"_s : u"handyman"_s, line.name + u" · "_s + quantityText(line)});
    }
    return rows;
}
