#include "finance/supplier_requests/supplier_request_dialogs.h"

#include "finance/supplier_requests/supplier_filter.h"
#include "ui/controls/card.h"
#include "ui/controls/copyable_label.h"
#include "ui/layouts.h"
#include "ui/lists/data_table.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QScrollArea>

using namespace Qt::StringLiterals;

SupplierRequestDialog::SupplierRequestDialog(const SupplierRequest& request)
    : DialogOf({.title = u"Позиции в запросе"_s, .width = 760}), request_(request),
      summary_(new ElidedLabel({}, {.color = &UiColors::secondaryText})),
      all_(new Button({.text = u"Все"_s, .kind = ButtonKind::text})),
      none_(new Button({.text = u"Снять"_s, .kind = ButtonKind::text})),
      rows_(new DataTable(
          {.columns = {{}}, .rowHeight = 52, .headerHeight = 0, .mostRowsHeight = 420, .isClickable = true}))
{
    QHBoxLayout* head = addRow(body(), 4);
    head->addWidget(summary_, 1);
    head->addWidget(all_);
    head->addWidget(none_);
    body()->addWidget(rows_);
    addCancelButton();
    compose_ = addButton({.text = u"Сформировать текст"_s, .icon = u"description"_s, .kind = ButtonKind::filled});
    connect(all_, &Button::clicked, this, [this] { tickAll(true); });
    connect(none_, &Button::clicked, this, [this] { tickAll(false); });
    connect(rows_, &DataTable::marked, this, &SupplierRequestDialog::toggle);
    connect(
        rows_, &DataTable::rowPressed, this, &SupplierRequestDialog::toggle); // by its words, and with the space bar
    connect(compose_, &Button::clicked, this, [this] { closeWith(tickedArticles()); });
    tickAll(true);
    compose_->setFocus(); // else Enter would begin with "Снять"
}

QList<PriceRow> SupplierRequestDialog::tickedArticles() const
{
    QList<PriceRow> articles = request_.articles;
    articles.removeIf([this](const PriceRow& article) { return !ticked_.contains(requestArticleKey(article)); });
    return articles;
}

void SupplierRequestDialog::tickAll(bool isOn)
{
    ticked_.clear();
    for (const PriceRow& article : request_.articles)
        if (isOn)
            ticked_.insert(requestArticleKey(article));
    refresh();
}

void SupplierRequestDialog::toggle(const QString& row)
{
    const QString key = requestArticleKey(request_.articles[row.toInt()]);
    if (!ticked_.remove(key))
        ticked_.insert(key);
    refresh();
}

void SupplierRequestDialog::refresh()
{
    const qsizetype count = tickedArticles().size();
    summary_->setText(QStringList{
        supplierNameOrPlaceholder(request_.articles.value(0)), request_.hardwareSystem, positionCountNominative(count)}
                          .join(u" · "_s));
    all_->setEnabled(count < request_.articles.size());
    none_->setEnabled(count > 0);
    compose_->setEnabled(count > 0);
    TableSource source; // by their places: articles may share a key
    for (qsizetype i = 0; i < request_.articles.size(); ++i)
        source.keys << QString::number(i);
    source.rowAt = [this](qsizetype index) {
        const PriceRow& article = request_.articles[index];
        const QString title = article.article + u" · "_s + article.name;
        return TableRow{.cells = {{.text = title,
                            .detail = article.group == u"—"_s ? QString() : article.group,
                            .mark = TableMark::tick,
                            .isMarked = ticked_.contains(requestArticleKey(article)),
                            .hint = title}}};
    };
    rows_->show(source);
}

SupplierRequestTextDialog::SupplierRequestTextDialog(const QString& text)
    : DialogOf({.title = u"Запрос поставщику"_s, .width = 768})
{
    constexpr int width = 720, mostHeight = 520, padding = 16, border = 1;
    auto* letter = new CopyableLabel({.lines = 0});
    letter->setText(text.trimmed());
    letter->setAlignment(Qt::AlignTop);
    letter->setContentsMargins(padding, padding, padding, padding); // inside, so that the scroll bar stands at the edge
    auto* area = new QScrollArea;
    area->setFrameShape(QFrame::NoFrame);
    area->setWidgetResizable(true);
    area->setHorizontalScrollBarPolicy(Qt::ScrollBarAlwaysOff);
    area->setWidget(letter);
    area->viewport()->setAutoFillBackground(false);
    letter->setAutoFillBackground(false);
    area->setFixedHeight(std::min(mostHeight, letter->heightForWidth(width - 2 * border)));
    auto* box = new Card({.padding = border, .isTinted = true});
    columnIn(box, 0)->addWidget(area);
    body()->addWidget(box);
    addCancelButton(u"Закрыть"_s);
    connect(addButton({.text = u"Скопировать"_s, .icon = u"content_copy"_s, .kind = ButtonKind::filled}),
        &Button::clicked, this, [this, text] {
            QGuiApplication::clipboard()->setText(text);
            closeWith(true);
        });
}
