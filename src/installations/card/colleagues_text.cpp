#include "installations/card/colleagues_text.h"

#include "installations/records/technical_assignment.h"

#include <algorithm>

using namespace Qt::StringLiterals;

const QStringList& assignmentTextLabels()
{
    static const QStringList labels{u"Состав задания"_s, u"Подготовка объекта"_s, u"Требования к монтажу"_s,
        u"Дополнительные указания и безопасность"_s, u"Приёмка результата"_s};
    return labels;
}

namespace {

struct NamedText {
    QString label;
    std::function<QString(const InstallationDraft& draft)> textOf;
};

QString elevatorText(const InstallationDraft& draft)
{
    return !draft.hasElevator ? u"Как в заказе"_s : *draft.hasElevator ? u"Есть"_s : u"Нет"_s;
}

NamedText lineText(const QString& id)
{
    return {u"Работы и материалы"_s, [id](const InstallationDraft& draft) {
                const auto line = std::ranges::find(draft.lines, id, &InstallationLine::id);
                return line == draft.lines.end() ? QString() : line->name + u", "_s + quantityText(*line);
            }};
}

NamedText checkText(const QString& id)
{
    return {u"Контрольный список"_s, [id](const InstallationDraft& draft) {
                for (const QJsonObject& item : checklistOf(draft.assignment))
                    if (textOf(item, u"id") == id)
                        return textOf(item, u"label") + (isTrue(item, u"is_done") ? u" (выполнено)"_s : QString());
                return QString();
            }};
}

QList<NamedText> textsOf(const InstallationRecord& newest)
{
    const AssigneeRef installer = newest.summary.schedule.assignee;
    QList<NamedText> texts{{u"Монтажник"_s,
                               [installer, name = newest.summary.assigneeName](const InstallationDraft& draft) {
                                   return draft.schedule.assignee == installer ? name : draft.schedule.assignee.id;
                               }},
        {u"Дата или период"_s, [](const InstallationDraft& draft) { return periodText(draft.schedule); }},
        {u"Время начала"_s, [](const InstallationDraft& draft) { return draft.schedule.startTime; }},
        {u"Время окончания"_s, [](const InstallationDraft& draft) { return draft.schedule.endTime; }},
        {u"Адрес монтажа"_s, &InstallationDraft::address}, {u"Этаж"_s, &InstallationDraft::floor},
        {u"Лифт"_s, elevatorText}, {u"Контактный телефон"_s, &InstallationDraft::phone},
        {u"Примечания"_s, &InstallationDraft::notes}};
    for (qsizetype i = 0; i < assignmentTextLabels().size(); ++i)
        texts.append({assignmentTextLabels()[i], [key = assignmentTextKeys[i]](const InstallationDraft& draft) {
                          return textOf(draft.assignment.value(key));
                      }});
    for (const QJsonObject& item : checklistOf(newest.technicalAssignment))
        texts << checkText(textOf(item, u"id"));
    for (const InstallationLine& line : newest.lines)
        texts << lineText(line.id);
    return texts;
}

} // namespace

QString colleaguesTextIn(
    const InstallationRecord& newest, const InstallationDraft& mine, const InstallationDraft& shown)
{
    const InstallationDraft his = InstallationDraft::of(newest), merged = mine.onTopOf(his, shown);
    QStringList replaced;
    for (const auto& [label, textOf] : textsOf(newest))
        if (const QString text = textOf(his); text != textOf(shown) && text != textOf(merged))
            replaced << label + u": "_s + (text.isEmpty() ? u"—"_s : text);
    return replaced.join(u'\n');
}
