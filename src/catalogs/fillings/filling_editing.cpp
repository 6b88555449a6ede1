#include "catalogs/fillings/filling_editing.h"

#include "api/created_record.h"
#include "catalog_data/glass_types.h"
#include "catalog_data/saving_record.h"
#include "catalogs/fillings/filling_color_selector.h"
#include "catalogs/fillings/filling_editor_dialog.h"
#include "catalogs/fillings/filling_type_dialog.h"
#include "core/json.h"
#include "ui/dialogs/toast.h"

using namespace Qt::StringLiterals;

namespace {

QFuture<std::optional<QJsonObject>> chooseFillingType(QWidget& screen, ApiClient& api, const FillingContext& context)
{
    const QString production = context.productionId;
    const auto creation = std::make_shared<RecordCreation>(RecordCreation{
        .create = [&api, production](
                      const QJsonObject& type) { return createFillingType(api, production, textOf(type, u"name")); },
        .read = [&api, production] { return fetchFillingTypes(api, production); },
        .before = context.types});
    return openDialog(screen, new FillingTypeDialog(context.types, [&api, creation](QJsonObject type) {
        return createOnce(api, creation, type);
    }));
}

QJsonObject typeWithId(const QList<QJsonObject>& types, const QString& id)
{
    for (const QJsonObject& type : types)
        if (textOf(type, u"id") == id)
            return type;
    return {};
}

QHash<QString, QString> namesById(const QList<QJsonObject>& records)
{
    QHash<QString, QString> names;
    for (const QJsonObject& record : records)
        names.insert(textOf(record, u"id"), textOf(record, u"name"));
    return names;
}

QHash<QString, QString> wordsOfColorModes()
{
    QHash<QString, QString> words;
    for (const Choice& mode : fillingColorModes())
        words.insert(mode.key, mode.text);
    return words;
}

SaveRecord sendingOf(ApiClient& api, const FillingContext& context, const QJsonObject& filling, const QJsonObject& type)
{
    const bool isGlassUnit = initFillingEditorFields({}, type).isGlassUnit();
    return savingRecord(api, textOf(filling, u"id"),
        {.create = [&api](const QJsonObject& record) { return createGlassType(api, record); },
            .update = [&api](const QString& id,
                          const QJsonObject& record) { return updateGlassType(api, id, withFeatureFlags(record)); },
            .read = [&api, production = context.productionId] { return fetchGlassTypes(api, production, true); },
            .formOf = [type](const QJsonObject& stored) { return initFillingEditorFields(stored, type).record(); },
            .labels = {{u"formula"_s, isGlassUnit ? u"Формула"_s : u"Название"_s},
                {u"thickness_mm"_s, u"Толщина, мм"_s}, {u"feature_tags"_s, u"Характеристики"_s},
                {u"notes"_s, u"Заметка"_s}, {u"filling_type_id"_s, u"Тип"_s},
                {u"filling_color_mode"_s, u"Цветовой режим"_s}, {u"filling_color_id"_s, u"Цвет"_s}},
            .words = {{u"filling_type_id"_s, namesById(context.types)},
                {u"filling_color_id"_s, namesById(context.colors)}, {u"filling_color_mode"_s, wordsOfColorModes()}},
            .shown = context.fillings});
}

Task<> withoutAnswer(Task<QJsonObject> write)
{
    co_await write;
}

} // namespace

Task<bool> saveFillingFromDialog(QWidget& screen, ApiClient& api, FillingContext context, QJsonObject filling)
{
    if (context.productionId.isEmpty())
        co_return false;
    const bool isNew = filling.isEmpty();
    std::optional<QJsonObject> type = typeWithId(context.types, textOf(filling, u"filling_type_id"));
    if (isNew && !(type = co_await chooseFillingType(screen, api, context)))
        co_return false;

    const auto write = std::make_shared<std::optional<Task<>>>(); // the last one
    const auto send = [write, production = context.productionId, sending = sendingOf(api, context, filling, *type)](
                          QJsonObject record) {
        record.insert("production_id"_L1, production);
        return write->emplace(withoutAnswer(sending(record)));
    };
    if (co_await openDialog(screen, new FillingEditorDialog(api, filling, *type, context.colors, send)))
        showTopToast(
            screen, isNew ? u"Заполнение добавлено"_s : u"Заполнение обновлено"_s, {.type = TopToastType::success});
    if (*write)
        co_await allEnded(**write); // the editor may have been closed while a slow server was at work
    // A type that was just made shows up by reading again, and so does a filling whose answer never came.
    co_return *write || (isNew && !context.types.contains(*type));
}
