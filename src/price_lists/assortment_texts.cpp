#include "price_lists/assortment_texts.h"

#include "core/json.h"

using namespace Qt::StringLiterals;

namespace {

const AssortmentTexts& hardwareTexts()
{
    static const AssortmentTexts texts{
        .elementKeys = u"hardware"_s,
        .title = u"Прайс и рабочий ассортимент"_s,
        .subtitle = u"Для этой фурнитурной системы и производства используется один подтверждённый прайс. Выбор "
                    "поставщика пока не требуется."_s,
        .note = u"Загрузка и обычное обновление цен не меняют подбор. Ограничение включается только после отдельного "
                "подтверждения рабочего ассортимента."_s,
        .nothing = u"Прайс ещё не загружен."_s,
        .pickFile = u"Выбрать прайс"_s,
        .confirmedTitle = u"Ассортимент подтверждён"_s,
        .confirmedCount = u"%1 артикулов · подтверждён %2"_s,
        .missing = u"%1 артикулов мастер-каталога отсутствуют в этом прайсе."_s,
        .checkedTitle = u"Прайс готов к подтверждению"_s,
        .checkedReplacement = u"Замена готова к подтверждению"_s,
        .catalogCounts = u"Каталог: %1 артикулов · войдут в рабочий ассортимент: %2 · будут исключены: %3."_s,
        .confirmation =
            u"В новый подбор войдут %1 артикулов; %2 артикулов каталога будут исключены. Артикулы, которых "
            "нет в этом прайсе, перестанут участвовать в комплектации для данного производства. Новые и "
            "пересчитываемые позиции получат новый ассортимент; уже выданные КП останутся замороженными. "
            "Закупочные цены этим действием не изменяются — они применяются отдельно в разделе «Финансы»."_s,
        .withdrawal = u"Новые и пересчитываемые позиции снова будут подбираться по полному каталогу производителя и "
                      "заводским настройкам. Загруженный прайс останется в истории, цены и уже выданные КП не "
                      "изменятся."_s,
        .attachedNotice = u"Прайс прикреплён: %1 артикулов"_s,
        .attachedCountKey = u"article_count"_s,
        .catalogCountKey = u"catalog_article_count"_s,
        .matchedCountKey = u"matched_article_count"_s,
        .excludedCountKey = u"excluded_catalog_article_count"_s,
    };
    return texts;
}

const AssortmentTexts& profileTexts()
{
    static const AssortmentTexts texts{
        .elementKeys = u"profile"_s,
        .title = u"Прайс поставщика и рабочий ассортимент"_s,
        .subtitle = u"Для одной профильной системы пока используется один поставщик. Прайс ограничивает профили только "
                    "после отдельного подтверждения."_s,
        .note = u"Загрузка файла и применение цен в «Финансах» не меняют доступность. Здесь вы отдельно подтверждаете, "
                "какие профили поставщик реально поставляет этому производству."_s,
        .nothing = u"Рабочий прайс ещё не прикреплён."_s,
        .pickFile = u"Прикрепить прайс"_s,
        .confirmedTitle = u"Рабочий ассортимент подтверждён"_s,
        .confirmedCount = u"%1 элементов · подтверждён %2"_s,
        .missing = u"%1 элементов мастер-каталога отсутствуют в этом прайсе."_s,
        .checkedTitle = u"Новый прайс на проверке"_s,
        .checkedReplacement = u"Замена на проверке"_s,
        .catalogCounts = u"Каталог: %1 элементов · войдут в рабочий ассортимент: %2 · будут исключены: %3."_s,
        .confirmation =
            u"Для новых и пересчитываемых позиций будут доступны %1 элементов профиля; %2 элементов каталога "
            "будут исключены. Это ограничение действует только для текущего производства. Ручные запреты "
            "производства сохраняются, а прайс не может включить то, что запрещено каталогом. Уже выданные "
            "КП останутся замороженными. Закупочные цены этим действием не применяются — они меняются "
            "отдельно в разделе «Финансы»."_s,
        .withdrawal = u"Новые и пересчитываемые позиции снова будут использовать полный разрешённый каталог профильной "
                      "системы. Загруженный файл останется в истории; цены, ручные настройки и выданные КП не "
                      "изменятся."_s,
        .attachedNotice = u"Прайс прикреплён: %1 элементов"_s,
        .attachedCountKey = u"element_count"_s,
        .catalogCountKey = u"catalog_element_count"_s,
        .matchedCountKey = u"matched_element_count"_s,
        .excludedCountKey = u"excluded_catalog_element_count"_s,
    };
    return texts;
}

} // namespace

const AssortmentTexts& assortmentTexts(PriceListKind kind)
{
    return kind == PriceListKind::profiles ? profileTexts() : hardwareTexts();
}

AssortmentCounts assortmentCountsOf(const QJsonObject& preview, PriceListKind kind, qsizetype selected)
{
    const AssortmentTexts& texts = assortmentTexts(kind);
    const auto countOf = [&preview](const QString& key, qint64 otherwise) {
        return parseLooseInt(preview.value(key)).value_or(otherwise);
    };
    return {.catalog = countOf(texts.catalogCountKey, 0),
        .matched = countOf(texts.matchedCountKey, selected),
        .excluded = countOf(texts.excludedCountKey, 0)};
}

QString formatConfirmedAt(const QString& time)
{
    QString text = time;
    if (const qsizetype middle = text.indexOf(u'T'); middle >= 0)
        text[middle] = u' ';
    return text.left(16);
}
