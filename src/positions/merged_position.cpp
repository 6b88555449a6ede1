#include "positions/merged_position.h"

#include "construction/edits/hardware_option_rows.h"
#include "core/json.h"

#include <algorithm>
#include <cmath>

using namespace Qt::StringLiterals;

namespace {

const QString notesField = u"Примечание"_s, quantityField = u"Количество"_s, modulesField = u"modules"_s,
              connectorsField = u"connectors"_s, assemblyField = u"Состав сборки"_s;

const QString widthField = u"Ширина"_s, heightField = u"Высота"_s, sizesField = u"Размеры"_s,
              fillingField = u"Заполнение"_s, hardwareField = u"Фурнитура"_s, profilesField = u"Профили"_s,
              hingeCoversField = u"Накладки петель"_s, handleField = u"Расположение ручки"_s,
              divisionField = u"Форма, створки и то, что в них"_s;
const QString hingeCoversKey = u"hardwareSelection.hingeCoverFinish"_s, handleKey = u"hardwareSelection.handleMode"_s;

// What one person decides at a time, by its name on the screen, and how the keys of the configuration begin that hold
// it, see `unfolded`. Half of one and half of the other would be a construction that nobody has drawn.
struct Field {
    QString name;
    QStringList keys;
};

const QList<Field> namedFields{
    {widthField, {u"width"_s}},
    {heightField, {u"height"_s}},
    {u"Цвет профиля"_s, {u"lamination"_s, u"profileFinish"_s}},
    {u"Расширители"_s, {u"additionalProfileAttachments"_s}},
    {u"Форма и створки"_s, {u"rootSection"_s, u"outerShape"_s, u"productMode"_s}},
    {u"Порог"_s, {u"doorThreshold"_s}},
    {fillingField, {u"glassSnapshot"_s, u"fillingOverrides"_s, u"glassApplicability"_s}},
    {hingeCoversField, {hingeCoversKey}}, // they follow the colour
    {hardwareField, {u"hardwareSelection"_s, u"hardwareApplicability"_s, u"doorHardwareSelection"_s}},
    {u"Раскладка шпросов"_s, {u"decorativeBars"_s}},
};
// The profiles follow the division, the filling and the colour, each its own.
const QList<Field> profileFields{
    {u"Рама"_s, {u"frame"_s}},
    {u"Створка"_s, {u"sash"_s, u"stulp"_s}},
    {u"Импост"_s, {u"mullion"_s}},
    {u"Штапик"_s, {u"glazing"_s}},
};

QString nameIn(const QList<Field>& names, const QString& key, const QString& other)
{
    for (const Field& field : names)
        if (std::ranges::any_of(field.keys, [&key](const QString& begin) { return key.startsWith(begin); }))
            return field.name;
    return other;
}

// The configuration with the parts of its profiles by themselves, as "profileSnapshot.drawing.frameVisibleMm".
QJsonObject unfolded(QJsonObject json)
{
    for (const QString& whole : {u"selectedElementIds"_s, u"profileSnapshot"_s, u"profileSnapshot.drawing"_s}) {
        const QJsonObject parts = json.take(whole).toObject();
        for (auto part = parts.begin(); part != parts.end(); ++part)
            json.insert(whole + u'.' + part.key(), *part);
    }
    QJsonObject hardware = objectOf(json, u"hardwareSelection");
    for (const QString& part : {hingeCoversKey, handleKey})
        if (const QJsonValue value = hardware.take(part.section(u'.', -1)); !value.isUndefined()) {
            json.insert(u"hardwareSelection"_s, hardware);
            json.insert(part, value);
        }
    return json;
}

void insertFolded(QJsonObject& json, const QStringList& path, const QJsonValue& value)
{
    if (path.size() == 1) {
        json.insert(path.first(), value);
        return;
    }
    QJsonObject whole = objectOf(json, path.first());
    insertFolded(whole, path.mid(1), value);
    json.insert(path.first(), whole);
}

// Which fields a construction is merged by: all versions have the same.
class Fields {
public:
    explicit Fields(const QList<const Construction*>& versions)
    {
        const Construction& first = *versions.first();
        for (const Construction* one : versions) {
            isOneOutline_ &= one->outerShape == first.outerShape;
            isOneKind_ &= one->outerShape.kind == first.outerShape.kind;
            isOneDivision_ &= one->rootSection == first.rootSection;
            isTrapezoid_ &= one->outerShape.kind == OuterShapeKind::trapezoid;
            isOneSystem_ &=
                one->profileSnapshot && first.profileSnapshot && one->profileSnapshot->id == first.profileSnapshot->id;
            isFilledAlike_ &= one->fillingOverrides.isEmpty();
            hasHardware_ &= one->hardwareSelection.has_value();
            isEquippedAlike_ &= one->doorHardwareComponents.isEmpty()
                && (!one->hardwareSelection || one->hardwareSelection->overlaySelections.isEmpty());
        }
    }

    QString nameOf(const QString& key) const
    {
        const bool isOfSystem = key.startsWith(u"profileS"_s) || key.startsWith(u"selectedElementIds"_s);
        if (isOfSystem || key.endsWith(u"Width"_s))
            return isOneSystem_ ? nameIn(profileFields, key.section(u'.', -1), profilesField) : profilesField;
        if (key == handleKey && hasHardware_)
            return handleField;
        const bool isOfOutline = key == "outerShape"_L1 || key == "width"_L1 || key == "height"_L1;
        if (isOfOutline && !isOneOutline_)
            return nameOfOutline(key);
        const QString name = nameIn(namedFields, key, u"Прочее"_s); // nothing is lost that has no field
        return (isOneDivision_ && isOneKind_) || !belongsToDivision(name) ? name : divisionField;
    }

private:
    // The heights of a trapezoid stand in its outline, all sizes of a round window do. Another kind of outline starts
    // with a division of its own.
    QString nameOfOutline(const QString& key) const
    {
        if (!isOneKind_)
            return divisionField;
        if (!isTrapezoid_)
            return sizesField;
        return key == "width"_L1 ? widthField : heightField;
    }

    // The fillings of single areas and the hardware of single sashes do.
    bool belongsToDivision(const QString& name) const
    {
        if (name == fillingField)
            return !isFilledAlike_;
        if (name == hardwareField)
            return !isEquippedAlike_;
        return name == u"Форма и створки"_s || name == u"Порог"_s || name == u"Раскладка шпросов"_s;
    }

    bool isOneOutline_ = true, isOneKind_ = true, isOneDivision_ = true, isTrapezoid_ = true, isOneSystem_ = true,
         isFilledAlike_ = true, hasHardware_ = true, isEquippedAlike_ = true;
};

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

// The modules that a connector joins, however they are numbered.
QString endsOf(const AssemblyConnection& connection, const PositionDraft& draft)
{
    QStringList ends;
    for (const int index : {connection.fromModuleIndex, connection.toModuleIndex})
        if (const AssemblyModule* module = draft.module(index))
            ends.append(keyOf(*module));
    return ends.join(u' ');
}

const AssemblyConnection* connectorBetween(const QString& ends, const PositionDraft& draft)
{
    const auto found = std::ranges::find(
        draft.connections, ends, [&draft](const AssemblyConnection& one) { return endsOf(one, draft); });
    return found == draft.connections.end() ? nullptr : &*found;
}

// Which modules there are and on which sides of each other they stand.
QJsonArray structureOf(const PositionDraft& draft)
{
    QJsonArray modules, sides;
    for (const AssemblyModule& module : draft.modules)
        modules.append(keyOf(module));
    for (const AssemblyConnection& connection : draft.connections)
        sides.append(endsOf(connection, draft) + u' ' + connection.side);
    return {modules, sides};
}

// What joins them, by its ends.
QJsonObject connectorsOf(const PositionDraft& draft)
{
    QJsonObject connectors;
    for (const AssemblyConnection& connection : draft.connections) {
        QJsonObject json = connection.toJson();
        for (const QString& key : {u"from_module_index"_s, u"to_module_index"_s, u"side"_s})
            json.remove(key);
        connectors.insert(endsOf(connection, draft), asOne(json));
    }
    return connectors;
}

QJsonObject formOf(const Construction& construction, const Fields& fields)
{
    const QJsonObject json = unfolded(construction.toJson(false));
    QHash<QString, QJsonObject> values;
    for (auto value = json.begin(); value != json.end(); ++value)
        values[fields.nameOf(value.key())].insert(value.key(), *value);
    QJsonObject form;
    for (auto field = values.cbegin(); field != values.cend(); ++field)
        form.insert(field.key(), asOne(*field));
    return form;
}

Construction constructionOf(const QJsonObject& form)
{
    QJsonObject parts, json;
    for (const QJsonValue& field : form) {
        const QJsonObject values = insideOf(field).toObject();
        for (auto value = values.begin(); value != values.end(); ++value)
            parts.insert(value.key(), *value);
    }
    if (!parts.contains(u"hardwareSelection"_s)) // there is none to have covers
        parts.remove(hingeCoversKey);
    for (auto part = parts.begin(); part != parts.end(); ++part) // a whole comes before its parts
        insertFolded(json, part.key().split(u'.'), *part);
    return Construction::fromJson(json);
}

QString readable(const QString& field, const QJsonValue& value)
{
    if (field == notesField)
        return value.toString().isEmpty() ? u"пусто"_s : u'«' + value.toString() + u'»';
    if (field == quantityField)
        return u"%1 шт."_s.arg(value.toInt());
    const QJsonObject values = value.isArray() ? insideOf(value).toObject() : QJsonObject();
    if (field == sizesField)
        return u"%1 × %2 мм"_s.arg(std::lround(numberOf(values, u"width")))
            .arg(std::lround(numberOf(values, u"height")));
    for (const auto& [size, key] : {std::pair(widthField, u"width"_s), {heightField, u"height"_s}})
        if (size == field)
            return u"%1 мм"_s.arg(std::lround(numberOf(values, key)));
    if (field == hardwareField && values.contains("hardwareSelection"_L1)) {
        const auto hardware = HardwareSelection::fromJson(objectOf(values, u"hardwareSelection"));
        const QStringList options = optionsLeftOut(hardware, HardwareSelection());
        return options.isEmpty() ? u"без опций"_s : options.join(u", "_s);
    }
    if (const QString system = textOf(values, u"profileSnapshot.label"); !system.isEmpty())
        return system;
    for (const QString& role : {u"frame"_s, u"sash"_s, u"mullion"_s})
        if (const QString name = textOf(objectOf(values, u"profileSnapshot."_s + role + u"Element"_s), u"name");
            !name.isEmpty())
            return name;
    return textOf(objectOf(values, u"glassSnapshot"), u"label");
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
        const MergedChanges changes = mergedChanges({.opened = opened,
            .mine = keepsMine ? mine : now,
            .now = keepsMine ? now : mine,
            .told = keepsMine ? versions_.told : QList<ReplacedValue>()});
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
            document.insert(assemblyField, asOne(QJsonArray{structureOf(draft), connectorsOf(draft), modules}));
        else
            document.insert(modulesField, modules);
        if (!isRebuilt_ && !draft.connections.isEmpty())
            document.insert(connectorsField, connectorsOf(draft));
        return document;
    }

    QJsonObject formOf(const AssemblyModule& module) const
    {
        const QString key = keyOf(module);
        QList<const Construction*> versions;
        for (const PositionDraft* draft : {&opened_, &mine_, &now_})
            if (const AssemblyModule* one = moduleWithKey(*draft, key))
                versions.append(&one->construction);
        const Fields fields(versions);
        QJsonObject form = ::formOf(module.construction, fields);
        const AssemblyModule* before = moduleWithKey(opened_, key);
        if (!before)
            return form;
        const QJsonObject asOpened = ::formOf(before->construction, fields);
        if (!module.construction.hardwareSelection)
            form.insert(hingeCoversField, asOpened.value(hingeCoversField)); // nobody chose others
        const AssemblyModule* settled = versions_.settled.moduleWithId(module.id);
        if (!settled)
            return form;
        const QJsonObject asSettled = ::formOf(settled->construction, fields);
        for (const QString& name : form.keys() + asOpened.keys())
            if (form.value(name) == asSettled.value(name))
                form.insert(name, asOpened.value(name));
        return form;
    }

    PositionDraft draftOf(const QJsonObject& document, const QJsonObject& mine) const
    {
        if (isRebuilt_)
            return document.value(assemblyField) == mine.value(assemblyField) ? onStoredModules(mine_) : now_;
        const QJsonObject modules = objectOf(document, modulesField);
        const QJsonObject connectors = objectOf(document, connectorsField);
        if (modules.size() != mine_.modules.size() || connectors.size() != mine_.connections.size())
            return now_; // a module that the member had removed stays
        PositionDraft draft = withConnectorsOf(connectors, onStoredModules(mine_));
        for (const AssemblyModule& module : QList(draft.modules))
            draft = withConstruction(draft, module.moduleIndex, constructionOf(objectOf(modules, keyOf(module))));
        return draft;
    }

    PositionDraft onStoredModules(PositionDraft draft) const
    {
        for (AssemblyModule& module : draft.modules)
            if (const AssemblyModule* stored = moduleWithKey(now_, keyOf(module))) {
                module.id = stored->id;
                module.item = stored->item;
                module.positionNumber = stored->positionNumber;
            }
        return draft;
    }

    // Those that only the colleague has chosen are his.
    PositionDraft withConnectorsOf(const QJsonObject& merged, PositionDraft draft) const
    {
        const QJsonObject theirs = connectorsOf(now_);
        for (AssemblyConnection& connection : draft.connections) {
            const QString ends = endsOf(connection, draft);
            const AssemblyConnection* stored = connectorBetween(ends, now_);
            if (!stored || merged.value(ends) != theirs.value(ends))
                continue;
            const AssemblyConnection own = std::exchange(connection, *stored);
            connection.fromModuleIndex = own.fromModuleIndex;
            connection.toModuleIndex = own.toModuleIndex;
            connection.side = own.side;
        }
        placeAssemblyModules(draft.modules, draft.connections);
        return draft;
    }

    QStringList textsOf(const QList<ReplacedValue>& replaced) const
    {
        QStringList texts;
        for (const ReplacedValue& value : replaced) {
            QString text = value.path.last();
            if (value.path.first() == connectorsField) {
                texts.append(textOfConnector(text));
                continue;
            }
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
            const auto orNone = [](const QString& value) { return value.isEmpty() ? u"нет"_s : value; };
            texts.append(theirs == mine ? text : u"%1: %2, у вас %3"_s.arg(text, orNone(theirs), orNone(mine)));
        }
        return texts;
    }

    QString textOfConnector(const QString& ends) const
    {
        const auto nameIn = [&ends](const PositionDraft& draft) {
            const AssemblyConnection* connector = connectorBetween(ends, draft);
            return !connector                        ? u"удалён"_s
                : connector->connectorName.isEmpty() ? u"не выбран"_s
                                                     : connector->connectorName;
        };
        const AssemblyConnection* stored = connectorBetween(ends, now_);
        return u"Между изделиями %1 и %2: %3, у вас %4"_s.arg(stored ? stored->fromModuleIndex : 1)
            .arg(stored ? stored->toModuleIndex : 2)
            .arg(nameIn(now_), nameIn(mine_));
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
