#include "positions/merged_position.h"

#include "core/json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString notesField = u"Примечание"_s, quantityField = u"Количество"_s, modulesField = u"modules"_s,
              assemblyField = u"Состав сборки"_s;

// What one person decides at a time, by its name on the screen, and the keys of the configuration that hold it. Half of
// one and half of the other would be a construction that nobody has drawn.
struct Field {
    QString name;
    QStringList keys;
};

const QList<Field> outerFields{
    {u"Профили"_s,
        {u"profileSnapshot"_s, u"profileSystemId"_s, u"selectedElementIds"_s, u"frameWidth"_s, u"sashWidth"_s,
            u"mullionWidth"_s}},
    {u"Цвет профиля"_s, {u"lamination"_s, u"laminationType"_s, u"profileFinish"_s}},
    {u"Расширители"_s, {u"additionalProfileAttachments"_s}},
};
const QList<Field> sizeFields{{u"Ширина"_s, {u"width"_s}}, {u"Высота"_s, {u"height"_s}}};
const QList<Field> innerFields{
    {u"Форма и створки"_s, {u"rootSection"_s, u"outerShape"_s, u"productMode"_s}},
    {u"Порог"_s, {u"doorThreshold"_s}},
    {u"Заполнение"_s, {u"glassSnapshot"_s, u"fillingOverrides"_s, u"glassApplicability"_s}},
    {u"Фурнитура"_s, {u"hardwareSelection"_s, u"hardwareApplicability"_s, u"doorHardwareSelection"_s}},
    {u"Раскладка шпросов"_s, {u"decorativeBars"_s}},
};

Field joined(const QString& name, const QList<Field>& fields)
{
    Field whole{name, {}};
    for (const Field& field : fields)
        whole.keys += field.keys;
    return whole;
}

// Fillings and hardware belong to the areas and sashes of one division. The height of a trapezoid stands in its outline
// as well.
QList<Field> fieldsFor(const QList<const Construction*>& versions)
{
    const auto isAlike = [&](const Construction* one) {
        return one->rootSection == versions.first()->rootSection && one->outerShape == versions.first()->outerShape;
    };
    if (std::ranges::all_of(versions, isAlike))
        return outerFields + sizeFields + innerFields;
    const bool isRectangular =
        std::ranges::all_of(versions, [](const Construction* one) { return isPlainRectShape(one->outerShape); });
    const QString name = u"Форма, створки и то, что в них"_s;
    return isRectangular ? outerFields + sizeFields + QList<Field>{joined(name, innerFields)}
                         : outerFields + QList<Field>{joined(name, sizeFields + innerFields)};
}

// One value for the merge, whatever is in it.
QJsonValue asOne(const QJsonValue& value)
{
    QJsonArray inner, outer;
    inner.append(value);
    outer.append(inner); // braces would only copy it
    return outer;
}

QJsonValue insideOf(const QJsonValue& one)
{
    return one.toArray().first().toArray().first();
}

QString keyOf(const AssemblyModule& module)
{
    return module.orderItemId.isEmpty() ? module.id : module.orderItemId;
}

const AssemblyModule* moduleWithKey(const PositionDraft& draft, const QString& key)
{
    const auto found = std::ranges::find(draft.modules, key, keyOf);
    return found == draft.modules.end() ? nullptr : &*found;
}

// Which modules there are and how they hang together, however they are numbered.
QJsonArray structureOf(const PositionDraft& draft)
{
    QJsonArray modules, connections;
    for (const AssemblyModule& module : draft.modules)
        modules.append(keyOf(module));
    for (const AssemblyConnection& connection : draft.connections) {
        QJsonObject json = connection.toJson();
        for (const QString& end : {u"from_module_index"_s, u"to_module_index"_s})
            if (const AssemblyModule* module = draft.module(integerOf(json, end)))
                json.insert(end, keyOf(*module));
        connections.append(json);
    }
    return {modules, connections};
}

QJsonObject formOf(const Construction& construction, const QList<Field>& fields)
{
    QJsonObject rest = construction.toJson(false), form;
    for (const Field& field : fields) {
        QJsonObject values;
        for (const QString& key : field.keys)
            if (const QJsonValue value = rest.take(key); !value.isUndefined())
                values.insert(key, value);
        form.insert(field.name, asOne(values));
    }
    if (!rest.isEmpty())
        form.insert(u"Прочее"_s, asOne(rest)); // nothing is lost that has no field above
    return form;
}

Construction constructionOf(const QJsonObject& form)
{
    QJsonObject json;
    for (const QJsonValue& field : form) {
        const QJsonObject values = insideOf(field).toObject();
        for (auto value = values.begin(); value != values.end(); ++value)
            json.insert(value.key(), *value);
    }
    return Construction::fromJson(json);
}

QString readable(const QString& field, const QJsonValue& value)
{
    if (field == notesField)
        return value.toString().isEmpty() ? u"пусто"_s : u'«' + value.toString() + u'»';
    if (field == quantityField)
        return u"%1 шт."_s.arg(value.toInt());
    const QJsonObject values = value.isArray() ? insideOf(value).toObject() : QJsonObject();
    for (const Field& size : sizeFields)
        if (size.name == field)
            return u"%1 мм"_s.arg(std::lround(numberOf(values, size.keys.first())));
    for (const QString& key : {u"profileSnapshot"_s, u"glassSnapshot"_s})
        if (const QString label = textOf(objectOf(values, key), u"label"); !label.isEmpty())
            return label;
    return {};
}

// An older position has no configuration, and each reading gives its panes other ids.
bool holdsTheSame(const QJsonObject& before, const QJsonObject& now)
{
    const auto keys = {
        "configuration"_L1, "lamination"_L1, "lamination_type"_L1, "width_mm"_L1, "height_mm"_L1, "sashes"_L1};
    return !before.isEmpty()
        && std::ranges::all_of(keys, [&](QLatin1StringView key) { return before.value(key) == now.value(key); });
}

class PositionMerge {
public:
    PositionMerge(const PositionVersions& versions, PreferredVersion preferred)
        : versions_(versions), preferred_(preferred), opened_(versions.opened.draft), mine_(versions.mine.draft),
          now_(versions.now.draft), isRebuilt_(structureOf(now_) != structureOf(opened_))
    {
        for (AssemblyModule& module : now_.modules)
            if (const AssemblyModule* before = moduleWithKey(opened_, keyOf(module));
                before && holdsTheSame(before->item, module.item))
                module.construction = before->construction;
    }

    MergedPosition merged() const
    {
        const QJsonObject opened = documentOf(versions_.opened, opened_), now = documentOf(versions_.now, now_);
        const QJsonObject mine = documentOf(versions_.mine, mine_);
        const bool keepsMine = preferred_ == PreferredVersion::mine;
        const MergedChanges changes = mergedChanges(
            {.opened = opened, .mine = keepsMine ? mine : now, .now = keepsMine ? now : mine, .told = versions_.told});
        const QJsonObject& document = changes.document;
        return {.content = {.draft = draftOf(document, mine),
                    .notes = textOf(document, notesField),
                    .quantity = integerOf(document, quantityField, 1)},
            .replaced = changes.replaced,
            .replacedTexts = textsOf(changes.replaced)};
    }

private:
    QJsonObject documentOf(const PositionContent& content, const PositionDraft& draft) const
    {
        QJsonObject document{{notesField, content.notes.trimmed()}, {quantityField, content.quantity}}, modules;
        for (const AssemblyModule& module : draft.modules)
            modules.insert(keyOf(module), formOf(module));
        if (isRebuilt_)
            document.insert(assemblyField, asOne(QJsonArray{structureOf(draft), modules}));
        else
            document.insert(modulesField, modules);
        return document;
    }

    QJsonObject formOf(const AssemblyModule& module) const
    {
        const QString key = keyOf(module);
        QList<const Construction*> versions;
        for (const PositionDraft* draft : {&opened_, &mine_, &now_})
            if (const AssemblyModule* one = moduleWithKey(*draft, key))
                versions.append(&one->construction);
        const QList<Field> fields = fieldsFor(versions);
        QJsonObject form = ::formOf(module.construction, fields);
        const AssemblyModule* before = moduleWithKey(opened_, key);
        const AssemblyModule* settled = versions_.settled.moduleWithId(module.id);
        if (!before || !settled)
            return form;
        const QJsonObject asOpened = ::formOf(before->construction, fields);
        const QJsonObject asSettled = ::formOf(settled->construction, fields);
        for (const QString& name : form.keys())
            if (form.value(name) == asSettled.value(name))
                form.insert(name, asOpened.value(name));
        return form;
    }

    PositionDraft draftOf(const QJsonObject& document, const QJsonObject& mine) const
    {
        if (isRebuilt_)
            return document.value(assemblyField) == mine.value(assemblyField) ? mine_ : now_;
        const QJsonObject modules = objectOf(document, modulesField);
        if (modules.size() != mine_.modules.size())
            return now_; // a module that the member had removed stays
        PositionDraft draft = mine_;
        for (AssemblyModule& module : draft.modules)
            if (const AssemblyModule* stored = moduleWithKey(now_, keyOf(module))) {
                module.id = stored->id;
                module.item = stored->item;
                module.positionNumber = stored->positionNumber;
            }
        for (const AssemblyModule& module : QList(draft.modules))
            draft = withConstruction(draft, module.moduleIndex, constructionOf(objectOf(modules, keyOf(module))));
        return draft;
    }

    QStringList textsOf(const QList<ReplacedValue>& replaced) const
    {
        QStringList texts;
        for (const ReplacedValue& value : replaced) {
            QString text = value.path.last();
            if (value.path.first() == modulesField) {
                const AssemblyModule* module = moduleWithKey(now_, value.path.value(1));
                const QString name = u"Изделие %1"_s.arg(module ? module->moduleIndex : 1);
                if (value.path.size() == 2)
                    text = name;
                else if (now_.modules.size() > 1)
                    text = name + u", "_s + text.toLower();
            }
            const QString theirs = readable(value.path.last(), value.theirs);
            const QString mine = readable(value.path.last(), value.mine);
            texts.append(theirs == mine ? text : u"%1: %2, у вас %3"_s.arg(text, theirs, mine));
        }
        return texts;
    }

    const PositionVersions& versions_;
    const PreferredVersion preferred_;
    const PositionDraft &opened_, &mine_;
    PositionDraft now_;
    const bool isRebuilt_; // a colleague has joined or separated modules
};

} // namespace

MergedPosition mergedPosition(const PositionVersions& versions, PreferredVersion preferred)
{
    return PositionMerge(versions, preferred).merged();
}
