/*
 * Makes the Russian texts for slots and their candidates out of the codes that the server sends: a
 * title, a hint and a line for the drop-down. Small helpers word one fact each and give an empty
 * text when there is nothing to say; `joined` drops those, so no separator is left hanging. Titles
 * of unknown components fall back to the slot's label, and unknown variants show their code.
 */
#include "catalogs/commissioning/article_texts.h"

#include "catalogs/commissioning/onboarding_values.h"

#include <QRegularExpression>

using namespace Qt::StringLiterals;

namespace {

using Texts = QHash<QString, QString>; // by their code

QString componentTitle(const ArticleSlot& slot)
{
    // The first that the family contains: some names are the beginning of others.
    static const std::pair<QLatin1StringView, QString> families[] = {
        {"additional_scissors"_L1, u"Дополнительные ножницы"_s},
        {"sash_scissors"_L1, u"Ножницы створки"_s},
        {"scissors_180"_L1, u"Угловая передача ножниц"_s},
        {"corner_transfer_short"_L1, u"Короткая угловая передача"_s},
        {"upper_frame_hinge_pin"_L1, u"Штифт верхней петли рамы"_s},
        {"upper_frame_hinge"_L1, u"Верхняя петля рамы"_s},
        {"upper_corner_hinge"_L1, u"Верхняя угловая петля"_s},
        {"lower_frame_hinge"_L1, u"Нижняя петля рамы"_s},
        {"lower_sash_hinge"_L1, u"Нижняя петля створки"_s},
    };
    static const Texts types{
        {u"drive"_s, u"Привод"_s},
        {u"corner_transfer"_s, u"Угловая передача"_s},
        {u"scissors"_s, u"Ножницы"_s},
        {u"hinge"_s, u"Петля"_s},
        {u"middle_press"_s, u"Средний прижим"_s},
        {u"extension"_s, u"Удлинитель"_s},
    };
    // The family is more exact than the type, so it is tried first. `upper_frame_hinge_pin` has to
    // stay above `upper_frame_hinge`, or a pin would get the title of the hinge.
    for (const auto& [family, title] : families)
        if (slot.componentFamily.contains(family, Qt::CaseInsensitive))
            return title;
    // Reached by families outside the list: "drive_turn_tilt_kyo" matches none of them, and the
    // type "drive" gives "Привод". An unknown type leaves the label as the last source.
    const auto type = types.constFind(slot.componentType.toLower());
    return type == types.constEnd() ? slotTitleFromLabel(slot.label) : *type;
}

QString openingText(const QString& mode)
{
    static const Texts modes{{u"turn_tilt"_s, u"Поворотно-откидная створка"_s}, {u"turn"_s, u"Поворотная створка"_s},
        {u"tilt"_s, u"Фрамуга"_s}};
    return modes.value(mode);
}

// Nothing when the title says it already.
QString nodeText(const QString& placement, const QString& title)
{
    static const Texts sides{
        {u"top"_s, u"верхний"_s}, {u"upper"_s, u"верхний"_s}, {u"bottom"_s, u"нижний"_s}, {u"lower"_s, u"нижний"_s}};
    const QString side = sides.value(placement);
    // "top" with the title "Привод" gives "верхний узел"; an unknown placement gives nothing.
    return side.isEmpty() || title.contains(side, Qt::CaseInsensitive) ? QString() : side + u" узел"_s;
}

QString sizeRangeText(const QString& caption, const RebateSize& size)
{
    const auto& [from, to] = size;
    // What counts is whether a bound is set, not its value, so 0 is a bound as well. From 801 to
    // 1200 reads "801–1200 мм", 801 alone "от 801 мм", 1200 alone "до 1200 мм", and with neither
    // the text is empty.
    if (from && to)
        return u"%1 %2–%3 мм"_s.arg(caption).arg(*from).arg(*to);
    if (from)
        return u"%1 от %2 мм"_s.arg(caption).arg(*from);
    return to ? u"%1 до %2 мм"_s.arg(caption).arg(*to) : QString();
}

QString joined(QStringList parts, const QString& separator)
{
    parts.removeAll(QString());
    return parts.join(separator);
}

} // namespace

QString hardwareSlotTitle(const ArticleSlot& slot)
{
    // A strike plate is named by its role alone; opening and placement are not added.
    if (!slot.strikeRole.isEmpty())
        return strikePlateKindLabel(slot.strikeRole);
    const QString title = componentTitle(slot);
    // A "turn_tilt" drive placed at the "top" becomes "Поворотно-откидная створка — Привод —
    // верхний узел".
    return joined({openingText(slot.openingMode), title, nodeText(slot.placement, title)}, u" — "_s);
}

QString hardwareSlotHint(const ArticleSlot& slot)
{
    const QString article =
        slot.defaultArticle.isEmpty() ? QString() : u"Базовый вариант: артикул "_s + slot.defaultArticle;
    const QString hint = joined({sizeRangeText(u"Высота фальца створки"_s, slot.height),
                                    sizeRangeText(u"Ширина фальца створки"_s, slot.width), article},
        u" · "_s);
    // The general sentence appears when the slot has neither a size nor a default article.
    return hint.isEmpty() ? u"Выберите вариант, который производство будет использовать по умолчанию."_s : hint;
}

QString candidateText(const ArticleCandidate& candidate)
{
    return joined({candidate.code, candidate.name, hardwareCandidateDetails(candidate)}, u" · "_s);
}

QString hardwareCandidateDetails(const ArticleCandidate& candidate)
{
    // Commas separate the details, because `candidateText` sets the whole group apart with a dot.
    // The variant "seal_4_0" with the handing "left" reads "уплотнение 4 мм, левое исполнение".
    return joined(
        {sizeRangeText(u"высота фальца"_s, candidate.height), sizeRangeText(u"ширина фальца"_s, candidate.width),
            candidate.axisMm ? u"ось %1 мм"_s.arg(*candidate.axisMm) : QString(), variantText(candidate.variant),
            handingText(candidate.handing), candidate.isDefault ? u"базовый вариант каталога"_s : QString()},
        u", "_s);
}

QString slotTitleFromLabel(const QString& label)
{
    static const QRegularExpression sizeCode(u"\\b(KLY|KLG)\\b"_s), russian(u"[А-Яа-яЁё]"_s);
    // Takes the first part that reads as words: no underscore, no KLY or KLG standing alone, and
    // at least one Russian letter. From "drive_kyo · KLY 801 · Привод" that is "Привод". If no
    // part passes, the general title below is used.
    for (const QString& part : label.split(u" · "_s))
        if (!part.contains(u'_') && !part.contains(sizeCode) && part.contains(russian))
            return part.trimmed();
    return u"Вариант комплектующей"_s;
}

QString variantText(const QString& code)
{
    static const Texts variants{
        {u"standard"_s, u"стандартный вариант"_s},
        {u"fixed"_s, u"фиксированная высота ручки"_s},
        {u"variable"_s, u"переменная высота ручки"_s},
        {u"left"_s, u"левое исполнение"_s},
        {u"right"_s, u"правое исполнение"_s},
        {u"seal_3_5"_s, u"уплотнение 3,5 мм"_s},
        {u"seal_4_0"_s, u"уплотнение 4 мм"_s},
        {u"seal_4_5"_s, u"уплотнение 4,5 мм"_s},
        {u"seal_5_0"_s, u"уплотнение 5 мм"_s},
    };
    const auto known = variants.constFind(code.toLower());
    // An unknown code keeps its spelling apart from the underscores, so "seal_6_0" shows as "seal
    // 6 0". An empty code stays empty and is dropped by `joined`.
    return known == variants.constEnd() ? QString(code).replace(u'_', u' ') : *known;
}

QString handingText(const QString& code)
{
    const QString handing = code.toLower();
    // Left and right are worded in the table of `variantText`, which also takes handings that
    // nobody knows here.
    return handing == "both"_L1 || handing == "universal"_L1 ? u"универсальное исполнение"_s : variantText(code);
}
