#pragma once

#include "demo/catalogs/catalogs.h"

// Price lists of suppliers, and what a production may use once one was confirmed.

// The cells of a file as office programs save it: CSV with semicolons, in UTF-8 or Windows-1251. Nothing for a
// spreadsheet or a PDF; `unreadablePriceList` refuses them in words.
std::optional<QList<QStringList>> readPriceList(const QByteArray& file);
DemoReply unreadablePriceList();

// Files to upload, made from the catalogs. They are as people keep them: a title above the table, headings between the
// rows, other goods of the supplier, articles that stand there twice, prices with blanks, in words or missing. A few
// articles of the catalog are not delivered.
struct DemoPriceList {
    QString fileName;
    QByteArray bytes;
};
QList<DemoPriceList> demoPriceLists(const DemoCatalogs& catalogs);

// Of a profile element, or of an article of hardware. Without a confirmed price list everything is.
bool isDelivered(const DemoCatalogs& catalogs, const QString& productionId, const QString& systemId, const QString& id);

void addPriceLists(DemoService& service);
