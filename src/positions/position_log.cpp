#include "positions/position_log.h"

#include "core/json.h"

#include <QDebug>

using namespace Qt::StringLiterals;

namespace {

QString orDash(const QString& text)
{
    return text.isEmpty() ? u"-"_s : text;
}

QString yesOrNo(bool is)
{
    return is ? u"true"_s : u"false"_s;
}

// Steel inside of the profiles went missing before: it shows whether it was chosen, and whether it was sent.
void logReinforcementSaveDiagnostics(const QJsonObject& item)
{
    const QJsonObject configuration = objectOf(item, u"configuration");
    const QJsonObject chosen = objectOf(configuration, u"selectedElementIds");
    const QJsonObject profiles = objectOf(configuration, u"profileSnapshot");
    QStringList ids, snapshots;
    for (const QString& part : {u"frame"_s, u"sash"_s, u"mullion"_s}) {
        const QString id = part + u"_reinforcement"_s, snapshot = part + u"ReinforcementElement"_s;
        ids << u"selectedElementIds.%1=%2"_s.arg(id, yesOrNo(chosen.contains(id)));
        snapshots << u"profileSnapshot.%1=%2"_s.arg(snapshot, yesOrNo(profiles.value(snapshot).isObject()));
    }
    for (const QString& line :
        {u"payloadReady="_s + yesOrNo(!item.isEmpty()), ids.join(u", "_s), snapshots.join(u", "_s)})
        qDebug("[constructor] save diagnostics: %s", qPrintable(line));
}

QString describeSaveForLog(const QJsonObject& body)
{
    const auto number = [&](QStringView key) { return orDash(textOf(body, key)); };
    const auto count = [&](QStringView key) { return QString::number(listOf(body, key).size()); };
    const auto has = [&](QStringView key) { return yesOrNo(!trimmedTextOf(body, key).isEmpty()); };
    return u"width_mm=%1 height_mm=%2 quantity=%3 sashes=%4 extras=%5 has_notes=%6 has_configuration=%7 has_preview=%8"_s
        .arg(number(u"width_mm"), number(u"height_mm"), number(u"quantity"), count(u"sashes"), count(u"extras"),
            has(u"notes"), yesOrNo(body.value("configuration"_L1).isObject()), has(u"constructor_preview_data_url"));
}

QString placeOf(const PositionWrite& write)
{
    return write.isAssembly ? u"order_id=%1 assembly_group_id=%2"_s.arg(write.orderId, orDash(write.assemblyGroupId))
                            : u"order_id=%1 item_id=%2"_s.arg(write.orderId, orDash(write.itemId));
}

} // namespace

QString describeLoadError(const std::exception& failure)
{
    if (const auto* refusal = dynamic_cast<const ApiException*>(&failure))
        return u"status=%1"_s.arg(refusal->statusCode);
    const bool isConnection = dynamic_cast<const ConnectionError*>(&failure);
    const bool isFormat = dynamic_cast<const FormatError*>(&failure);
    return u"error_type="_s + (isConnection ? u"ConnectionError"_s : isFormat ? u"FormatError"_s : u"other"_s);
}

void logSaveTiming(bool isAssembly, const char* phase, const QElapsedTimer& timer)
{
    qDebug("[constructor-save-timing] flow=%s phase=%s duration_ms=%lld", isAssembly ? "assembly" : "item", phase,
        timer.elapsed());
}

void logPositionWrite(const PositionWrite& write)
{
    if (write.isAssembly) {
        for (const QJsonObject& module : objectsOf(listOf(write.body, u"modules")))
            logReinforcementSaveDiagnostics(objectOf(module, u"item"));
        return;
    }
    logReinforcementSaveDiagnostics(write.body);
    qDebug("[constructor] saving order item action=%s %s %s", write.itemId.isEmpty() ? "create" : "update",
        qPrintable(placeOf(write)), qPrintable(describeSaveForLog(write.body)));
}

void logWrittenPosition(const PositionWrite& write, const QJsonObject& answer)
{
    const char* done = write.isAssembly    ? "assembly saved"
        : !write.assemblyGroupId.isEmpty() ? "assembly dissolved"
        : write.itemId.isEmpty()           ? "created"
                                           : "updated";
    qDebug("[constructor] %s OK: %s", done, qPrintable(textOf(answer, u"id")));
}

void logFailedSave(const PositionWrite& write, const std::exception& failure)
{
    const bool isRefusal = dynamic_cast<const ApiException*>(&failure);
    qDebug("[constructor] %s%s %s %s", write.isAssembly ? "assembly " : "",
        isRefusal ? "save ApiException" : "save failed", qPrintable(placeOf(write)),
        qPrintable(describeLoadError(failure)));
}
