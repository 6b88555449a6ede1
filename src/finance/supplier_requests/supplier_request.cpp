#include "finance/supplier_requests/supplier_request.h"

#include "core/text.h"
#include "finance/supplier_requests/supplier_filter.h"

using namespace Qt::StringLiterals;

QString buildSupplierRequestText(const SupplierRequest& request, QDate date)
{
    QStringList lines{u"Здравствуйте."_s, {},
        u"Этот запрос автоматически сформирован в программе Rivton для расчёта и комплектации оконных и дверных конструкций."_s,
        {},
        u"Просим предоставить актуальные закупочные цены и условия поставки по следующим артикулам дверной фурнитуры."_s,
        {}, u"Дата запроса: "_s + date.toString(u"dd.MM.yyyy"_s),
        u"Поставщик: "_s + supplierNameOrPlaceholder(request.articles.value(0)),
        u"Система дверной фурнитуры: "_s + request.hardwareSystem,
        u"Количество позиций: "_s + QString::number(request.articles.size()), {}, u"Артикулы:"_s};
    int number = 0;
    for (const PriceRow& article : request.articles) {
        const QString family = article.group == u"—"_s ? QString() : u" · "_s + article.group;
        lines << QString::number(++number) + u". "_s + article.article + u" — "_s + article.name + family;
    }
    lines << QString() << u"Также просим указать срок поставки, кратность упаковки и срок действия цен."_s << QString()
          << u"Спасибо."_s << QString();
    return lines.join(u'\n');
}

QString requestArticleKey(const PriceRow& article)
{
    return article.id.isEmpty() ? trimmedOrNull(article.record, u"articleId").value_or(article.article) : article.id;
}

QString positionCountNominative(qint64 count)
{
    return russianCountPhrase(count, u"позиция", u"позиции", u"позиций");
}

QString positionCountAccusative(qint64 count)
{
    return russianCountPhrase(count, u"позицию", u"позиции", u"позиций");
}
