#include "finance/price_import/price_diagnosis.h"

#include "core/json.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"

using namespace Qt::StringLiterals;

namespace {

constexpr qsizetype mostDiagnosisRows = 50;

QList<QJsonObject> diagnosedIn(const QJsonObject& preview, QStringView key)
{
    return objectsOf(listOf(objectOf(preview, u"diagnostics"), key));
}

QList<QStringList> firstRowsOf(const QList<QJsonObject>& items, QStringList (*cellsOf)(const QJsonObject&))
{
    QList<QStringList> rows;
    for (const QJsonObject& item : items.first(std::min(items.size(), mostDiagnosisRows)))
        rows.append(cellsOf(item));
    return rows;
}

QString restOf(const QList<QJsonObject>& items, const QString& where)
{
    return items.size() > mostDiagnosisRows
        ? u"Показаны первые %1 из %2. %3"_s.arg(mostDiagnosisRows).arg(items.size()).arg(where)
        : QString();
}

QString coverageGapItemName(const QJsonObject& gap)
{
    const auto name = trimmedOrNull(gap, u"name"), group = trimmedOrNull(gap, u"group");
    return name && group ? *name + u" · "_s + *group : name.value_or(group.value_or(u"Позиция каталога"_s));
}

QStringList coverageGapCells(const QJsonObject& gap)
{
    return {trimmedOrNull(gap, u"article").value_or(u"—"_s), coverageGapItemName(gap),
        trimmedOrNull(gap, u"reason").value_or(u"Нет пояснения"_s),
        trimmedOrNull(gap, u"recommendation").value_or(u"Проверьте вручную"_s)};
}

QStringList unusedPriceRowCells(const QJsonObject& row)
{
    return {textOf(row, u"row_number"),
        trimmedOrNull(row, u"raw_key").value_or(trimmedOrNull(row, u"normalized_key").value_or(u"—"_s)),
        trimmedOrNull(row, u"raw_name").value_or(u"—"_s),
        trimmedOrNull(row, u"reason").value_or(u"Не найдено в каталоге"_s)};
}

QString unusedRowsRecommendation(const QList<QJsonObject>& rows)
{
    for (const QJsonObject& row : rows)
        if (const auto recommendation = trimmedOrNull(row, u"recommendation"))
            return *recommendation;
    return u"Используйте этот список для сверки: такие строки можно игнорировать, если это лишний раздел прайса, или "
           "добавить в каталог, если они реально нужны в производстве."_s;
}

} // namespace

PriceDiagnosis coverageGapsIn(const QJsonObject& preview)
{
    const QList<QJsonObject> gaps = diagnosedIn(preview, u"coverage_gaps");
    return {.note = {.text = u"Эти позиции участвуют в расчёте, но после этого прайса останутся без закупочной цены."_s,
                .title = u"Прайс не закрыл %1 позиций"_s.arg(gaps.size()),
                .tone = NoteTone::error},
        .rows = firstRowsOf(gaps, coverageGapCells),
        .rest = restOf(gaps, u"Полный список остаётся в данных проверки прайса."_s)};
}

PriceDiagnosis unusedPriceRowsIn(const QJsonObject& preview)
{
    const QList<QJsonObject> rows = diagnosedIn(preview, u"unused_price_rows");
    return {.note = {.text = u"Они не участвуют в текущем расчёте: это может быть другой раздел прайса, лишний товар "
                             "поставщика или кандидат на расширение каталога."_s,
                .title = u"В прайсе есть %1 строк вне расчётного каталога"_s.arg(rows.size()),
                .icon = u"search"_s,
                .tone = NoteTone::attention},
        .rows = firstRowsOf(rows, unusedPriceRowCells),
        .advice = unusedRowsRecommendation(rows),
        .rest = restOf(rows, u"Остальные строки можно использовать для сверки каталога поставщика."_s)};
}

PriceDiagnosisView::PriceDiagnosisView(const QList<TableColumn>& columns)
    : note_(new NoteBox),
      rows_(new DataTable(
          {.columns = columns, .rowHeight = 0, .headerHeight = 36, .leastWidth = 720, .mostRowsHeight = 280 - 36})),
      advice_(paragraphLabel({})), rest_(noteLabel({}))
{
    QVBoxLayout* column = columnIn(this, 8);
    for (QWidget* part : {static_cast<QWidget*>(note_), static_cast<QWidget*>(rows_), static_cast<QWidget*>(advice_),
             static_cast<QWidget*>(rest_)})
        column->addWidget(part);
}

void PriceDiagnosisView::set(const PriceDiagnosis& diagnosis)
{
    setVisible(!diagnosis.rows.isEmpty());
    note_->set(diagnosis.note);
    TableSource source;
    for (qsizetype row = 0; row < diagnosis.rows.size(); ++row)
        source.keys.append(QString::number(row));
    source.rowAt = [rows = diagnosis.rows](qsizetype index) {
        TableRow shown;
        for (const QString& text : rows[index])
            shown.cells.append({.text = text, .lines = 3, .hint = text});
        return shown;
    };
    rows_->show(source);
    advice_->setText(diagnosis.advice);
    advice_->setVisible(!diagnosis.advice.isEmpty());
    rest_->setText(diagnosis.rest);
    rest_->setVisible(!diagnosis.rest.isEmpty());
}

PriceDiagnosisView* buildCoverageGapsCard()
{
    return new PriceDiagnosisView({{.title = u"Артикул"_s}, {.title = u"Позиция"_s, .share = 2},
        {.title = u"Причина"_s, .share = 2}, {.title = u"Что сделать"_s, .share = 2}});
}

PriceDiagnosisView* buildUnusedPriceRowsCard()
{
    return new PriceDiagnosisView({{.title = u"Строка"_s, .width = 80}, {.title = u"Артикул"_s},
        {.title = u"Наименование"_s, .share = 2}, {.title = u"Причина"_s, .share = 2}});
}
