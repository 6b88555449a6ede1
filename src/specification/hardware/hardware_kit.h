#pragma once

#include <QJsonObject>
#include <QList>
#include <QStringList>

// The kit that the server would put together for a window, in words. `preview` is its answer; what it leaves out or
// what cannot be read is left out here, too.

struct KitArticleRow {
    QString name;
    QString articleCode;
    int quantity = 1;
    int sortOrder = 90;
    int bindingIndex = 0; // its place in the answer

    bool operator==(const KitArticleRow&) const = default;
};

struct KitSashGroup {
    QString sashCaption; // "Створка 1.2"
    QList<KitArticleRow> rows;
};

struct HardwareKitWords {
    QStringList sashLabels; // of the drawing, by the index of the sash
    QString hingeCoverFinishLabel; // "Белые"
};

// One group for each sash that has articles.
QList<KitSashGroup> kitSashGroups(const QJsonObject& preview, const HardwareKitWords& words);
QStringList kitSashLines(const QJsonObject& preview, const HardwareKitWords& words); // one for each sash

QString sashCaption(const QJsonObject& sash, const QStringList& sashLabels);
QString sashSizeLine(const QJsonObject& sash, const QStringList& sashLabels);
int kitRowQuantity(const QJsonObject& binding); // 1 to 999
int kitRowOrder(const QString& typeCode, const QString& familyCode);
QString kitArticleName(const QJsonObject& binding, const QString& hingeCoverFinishLabel);
QString pinCountText(qint64 count); // "2 цапфы"
