#include "installations/card/colleagues_text.h"

#include "core/text.h"
#include "installations/records/technical_assignment.h"

#include <QHash>

#include <algorithm>
#include <functional>

using namespace Qt::StringLiterals;

const QStringList& assignmentTextLabels()
{
    static const QStringList labels{u"Состав задания"_s, u"Подготовка объекта"_s, u"Требования к монтажу"_s,
        u"Дополнительные указания и безопасность"_s, u"Приёмка результата"_s};
    return labels;
}

namespace {

QString priceText(const QJsonValue& value)
{
    const auto price = parseNumeric(value);
    return price ? formatMoney(*price, 0, 2) : u"—"_s;
}

// As the forms of a line and of a checklist entry show it.
QString valueText(const QString& field, const QJsonValue& value)
{
    if (field == "quantity"_L1)
        return formatNumber(value.toDouble(), 0, 2);
    if (field.startsWith("unit_"_L1))
        return priceText(value);
    if (field == "item_type"_L1)
        return labelOf(installationLineKindOf(value));
    if (field == "required"_L1 || field == "is_done"_L1)
        return value.toBool() ? u"да"_s : u"нет"_s;
    const QString text = textOf(value);
    return text.isEmpty() ? u"—"_s : text;
}

// One thing of a list: its name, and what became of it.
QString entryText(const ReplacedValue& value, const QString& name, const std::function<QString()>& theirWhole)
{
    if (value.theirs.isUndefined() && value.mine.isObject())
        return name + u": удалено"_s;
    if (value.theirs.isObject())
        return name + u": "_s + theirWhole() + u" (у вас удалено)"_s;
    static const QHash<QString, QString> labels{{u"name"_s, u"Наименование"_s}, {u"description"_s, u"Описание"_s},
        {u"unit"_s, u"Единица"_s}, {u"quantity"_s, u"Количество"_s},
        {u"unit_sale_price"_s, u"Цена клиенту за единицу"_s},
        {u"unit_cost_price"_s, u"Внутренняя стоимость за единицу"_s}, {u"notes"_s, u"Комментарий"_s},
        {u"item_type"_s, u"Тип"_s}, {u"catalog_item_id"_s, u"Позиция справочника"_s}, {u"label"_s, u"Пункт проверки"_s},
        {u"required"_s, u"Обязательный пункт"_s}, {u"is_done"_s, u"Выполнено"_s}};
    const QString field = value.path.last();
    const QString label = name + u" · "_s + labels.value(field, field) + u": "_s;
    if (field == "catalog_item_id"_L1) // an id; the name and the price that came with it are told as well
        return label + u"другая"_s;
    return label + valueText(field, value.theirs) + u" (у вас: "_s + valueText(field, value.mine) + u')';
}

QString lineText(const ReplacedValue& value, const InstallationRecord& newest)
{
    const QString section = u"Работы и материалы"_s;
    if (value.path.size() == 1) { // one without an id is among them
        QStringList lines;
        for (const InstallationLine& line : newest.lines)
            lines << line.name + u", "_s + quantityText(line);
        return section + u": "_s + (lines.isEmpty() ? u"—"_s : lines.join(u"; "_s));
    }
    const QString id = value.path[1];
    const auto theirs = std::ranges::find(newest.lines, id, &InstallationLine::id);
    const QString name = theirs == newest.lines.end() ? textOf(value.mine.toObject(), u"name") : theirs->name;
    return entryText(value, section + u" · "_s + name,
        [&] { return quantityText(*theirs) + u" по "_s + priceText(numberOrNull(theirs->unitSalePrice)); });
}

QString assignmentText(const ReplacedValue& value, const InstallationRecord& newest)
{
    const auto key = std::ranges::find(assignmentTextKeys, value.path.value(1));
    if (key != assignmentTextKeys.end())
        return assignmentTextLabels()[key - assignmentTextKeys.begin()] + u": "_s + textOr(value.theirs, u"—"_s);
    const QString section = u"Контрольный список"_s;
    const auto isDone = [](const QJsonObject& item) {
        return isTrue(item, u"is_done") ? u"выполнено"_s : u"не выполнено"_s;
    };
    if (value.path.size() < 3) {
        QStringList items;
        for (const QJsonObject& item : objectsOf(value.theirs.toArray()))
            items << textOf(item, u"label") + u" ("_s + isDone(item) + u')';
        return section + u": "_s + (items.isEmpty() ? u"—"_s : items.join(u", "_s));
    }
    QJsonObject entry = value.mine.toObject();
    for (const QJsonObject& item : checklistOf(newest.technicalAssignment))
        if (textOr(item.value("id"_L1), textOf(item, u"label")) == value.path[2])
            entry = item;
    return entryText(value, section + u" · "_s + textOf(entry, u"label"), [&] { return isDone(entry); });
}

QString factText(const ReplacedValue& value, const InstallationRecord& newest)
{
    static const QHash<QString, QString> labels{{u"start_time"_s, u"Время начала"_s},
        {u"end_time"_s, u"Время окончания"_s}, {u"address"_s, u"Адрес монтажа"_s}, {u"floor"_s, u"Этаж"_s},
        {u"phone"_s, u"Контактный телефон"_s}, {u"notes"_s, u"Примечания"_s}};
    const QString field = value.path.first();
    const auto told = [](const QString& label, const QString& text) {
        return label + u": "_s + (text.isEmpty() ? u"—"_s : text);
    };
    if (field == "days"_L1)
        return told(u"Дата или период"_s, periodText(newest.summary.schedule));
    if (field == "assignee"_L1)
        return told(u"Монтажник"_s, textOf(value.theirs).isEmpty() ? u"Не назначен"_s : newest.summary.assigneeName);
    if (field == "has_elevator"_L1)
        return told(
            u"Лифт"_s, value.theirs.isBool() ? (value.theirs.toBool() ? u"Есть"_s : u"Нет"_s) : u"Как в заказе"_s);
    return told(labels.value(field, field), textOf(value.theirs));
}

} // namespace

QString colleaguesText(const QList<ReplacedValue>& replaced, const InstallationRecord& newest)
{
    QStringList texts;
    for (const ReplacedValue& value : replaced) {
        const QString part = value.path.first();
        texts << (part == "lines"_L1      ? lineText(value, newest)
                : part == "assignment"_L1 ? assignmentText(value, newest)
                                          : factText(value, newest));
    }
    return texts.join(u'\n');
}
