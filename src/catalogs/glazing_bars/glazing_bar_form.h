#pragma once

#include <QJsonObject>
#include <QString>

// A glazing bar as its dialog holds it. Lengths stand as they were typed, in mm.
struct GlazingBarForm {
    QString article, name, color;
    QString kind = QStringLiteral("overlay"); // glued on both sides of the glass unit; or "between_glass"
    bool isActive = true;
    QString width = QStringLiteral("20");
    QString edgeToAxis = QStringLiteral("50"); // least distance
    QString axisSpacing = QStringLiteral("100"); // least distance
    QString cavityFrom = QStringLiteral("8"); // these two only between panes: the spacers that take it
    QString cavityTo = QStringLiteral("24");

    bool operator==(const GlazingBarForm&) const = default;
    static GlazingBarForm of(const QJsonObject& bar);
    bool isBetweenGlass() const { return kind == QLatin1StringView("between_glass"); }
    QString problem() const; // empty: it can be saved
    QJsonObject record() const;
};

enum class LeastLength { aboveZero, zero };
QString validateBarLength(const QString& typed, LeastLength least); // what is wrong with it, or nothing

QString glazingBarDetails(const QJsonObject& bar); // two lines, below its name
