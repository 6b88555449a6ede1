#include "installations/card/colleagues_text.h"

#include "core/replaced_words.h"
#include "core/text.h"
#include "installations/records/days_and_hours.h"
#include "installations/records/technical_assignment.h"

using namespace Qt::StringLiterals;

const QStringList& assignmentTextLabels()
{
    static const QStringList labels{u"Состав задания"_s, u"Подготовка объекта"_s, u"Требования к монтажу"_s,
        u"Дополнительные указания и безопасность"_s, u"Приёмка результата"_s};
    return labels;
}

namespace {

// Of the card's fields, of those of its lines and of its checklist. An id of the price list has none: the name and the
// price that came with it are told.
QHash<QString, QString> labelsOfCard()
{
    QHash<QString, QString> labels{{u"days"_s, u"Дата или период"_s}, {u"start_time"_s, u"Время начала"_s},
        {u"end_time"_s, u"Время окончания"_s}, {u"assignee"_s, u"Монтажник"_s}, {u"address"_s, u"Адрес монтажа"_s},
        {u"floor"_s, u"Этаж"_s}, {u"has_elevator"_s, u"Лифт"_s}, {u"phone"_s, u"Контактный телефон"_s},
        {u"notes"_s, u"Примечания"_s}, {u"lines"_s, u"Работы и материалы"_s}, {u"name"_s, u"Наименование"_s},
        {u"description"_s, u"Описание"_s}, {u"unit"_s, u"Единица"_s}, {u"quantity"_s, u"Количество"_s},
        {u"unit_sale_price"_s, u"Цена клиенту за единицу, ₽"_s},
        {u"unit_cost_price"_s, u"Внутренняя стоимость за единицу, ₽"_s},
        {u"item_type"_s, u"Тип"_s}, {u"checklist"_s, u"Контрольный список"_s}, {u"label"_s, u"Пункт проверки"_s},
        {u"required"_s, u"Обязательный пункт"_s}, {u"is_done"_s, u"Выполнено"_s}};
    for (std::size_t i = 0; i < assignmentTextKeys.size(); ++i)
        labels.insert(assignmentTextKeys[i], assignmentTextLabels()[qsizetype(i)]);
    return labels;
}

QString nameOf(const QJsonObject& entry) // a line's, or that of a point of the checklist
{
    return textOr(entry.value("name"_L1), textOf(entry, u"label"));
}

// Days as a period, and a list whose entries have no ids by their names.
QJsonValue asShown(const QString& key, const QJsonValue& value)
{
    if (!value.isArray())
        return value;
    if (key == "days"_L1)
        return QJsonArray{periodText({parseDateOnly(value[0]), parseDateOnly(value[1])})};
    QJsonArray names;
    for (const QJsonObject& entry : objectsOf(value.toArray()))
        names.append(nameOf(entry));
    return names;
}

} // namespace

QString colleaguesText(
    QList<ReplacedValue> replaced, const QList<InstallationAssignee>& installers, const InstallationRecord& newest)
{
    QHash<QString, QString> labels = labelsOfCard();
    for (const InstallationLine& line : newest.lines)
        labels.insert(line.id, line.name);
    for (const QJsonObject& item : checklistOf(newest.technicalAssignment))
        labels.insert(textOr(item.value("id"_L1), textOf(item, u"label")), textOf(item, u"label"));
    QHash<QString, QString> names{{{}, u"Не назначен"_s}};
    for (const InstallationAssignee& one : installers)
        names.insert(one.id, one.name);
    if (const InstallationAssignee present = newest.summary.assignee(); !present.id.isEmpty())
        names.insert(present.id, present.name); // who may have left the company's list
    for (ReplacedValue& value : replaced) {
        const QString key = value.path.last();
        if (const QJsonObject removed = value.mine.toObject(); !removed.isEmpty())
            labels.insert(key, nameOf(removed));
        value.theirs = asShown(key, value.theirs);
        value.mine = asShown(key, value.mine);
    }
    const WordsOfCodes words{{u"assignee"_s, names}, {u"has_elevator"_s, {{{}, u"Как в заказе"_s}}},
        {u"item_type"_s,
            {{u"work"_s, labelOf(InstallationLineKind::work)},
                {u"material"_s, labelOf(InstallationLineKind::material)}}}};
    return replacedTexts(replaced, labels, words).join(u'\n');
}
