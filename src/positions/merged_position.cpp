#include "positions/merged_position.h"

#include "construction/edits/module_edits.h"
#include "construction/profiles/finish_choice.h"
#include "construction/settled_construction.h"
#include "core/codes.h"
#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

const QString notesKey = u"notes"_s, quantityKey = u"quantity"_s, windowsKey = u"windows"_s, jointsKey = u"joints"_s,
              systemKey = u"system"_s;

// What one person decides at a time of a window. Its sizes, outline, division, openings, fillings, glazing bars,
// threshold, extenders and profiles lean on each other: half of one drawing and half of another would be a window that
// nobody has drawn.
enum class Decision { drawing, color, hardware };
constexpr Code<Decision> decisions[] = {
    {Decision::drawing, "drawing"_L1},
    {Decision::color, "color"_L1},
    {Decision::hardware, "hardware"_L1},
};
static_assert(isComplete(decisions));

void takeHingeCovers(Construction& window, const Construction& source)
{
    if (!source.hardwareSelection)
        return;
    HardwareSetAside& setAside = window.hardwareSetAside;
    for (std::optional<HardwareSelection>* one : {&window.hardwareSelection, &setAside.chosen, &setAside.settled})
        if (*one)
            (*one)->hingeCoverFinish = source.hardwareSelection->hingeCoverFinish;
}

// Where one of them has no sash, or sashes of another kind, the hardware goes with the drawing.
bool takeSameHardware(const Construction& one, const Construction& other)
{
    return hasOpeningLeaf(one) && hasOpeningLeaf(other) && isDoorConstruction(one) == isDoorConstruction(other);
}

Construction withDecision(Construction window, Decision decision, const Construction& source)
{
    const Construction before = window;
    switch (decision) {
    case Decision::drawing:
        return withDecision(withDecision(source, Decision::hardware, before), Decision::color, before);
    case Decision::color:
        takeFrameColor(window, frameColorOf(source));
        takeHingeCovers(window, source); // they follow the colour
        return window;
    case Decision::hardware:
        break;
    }
    if (takeSameHardware(window, source)) {
        window.hardwareApplicability = source.hardwareApplicability;
        window.hardwareSelection = source.hardwareSelection;
        window.hardwareSetAside = source.hardwareSetAside;
        window.doorHardwareComponents = source.doorHardwareComponents;
        takeHingeCovers(window, before);
    }
    return window;
}

// Each division makes others, and so does each reading of an older position that has none.
QJsonValue withoutIds(const QJsonValue& value)
{
    if (value.isArray()) {
        QJsonArray array;
        for (const QJsonValue& one : value.toArray())
            array.append(withoutIds(one));
        return array;
    }
    QJsonObject object = value.toObject();
    object.remove("paneId"_L1);
    for (auto one = object.begin(); one != object.end(); ++one)
        *one = withoutIds(*one);
    return value.isObject() ? object : value;
}

QString jsonTextOf(const Construction& construction)
{
    return QString::fromUtf8(encodeJson(comparableJson(construction)));
}

// How the windows are joined, however they are numbered.
QString jointsOf(const PositionDraft& draft)
{
    QStringList joints;
    for (const AssemblyConnection& connection : draft.connections) {
        QJsonObject json = connection.toJson();
        for (const auto& [key, index] : {std::pair("from_module_index"_L1, connection.fromModuleIndex),
                 {"to_module_index"_L1, connection.toModuleIndex}})
            if (const AssemblyModule* module = draft.module(index))
                json.insert(key, windowKeyOf(*module));
        joints.append(QString::fromUtf8(encodeJson(json)));
    }
    joints.sort();
    return joints.join(u'\n');
}

// A window that was joined brought its note along, or got the usual name.
QString notesOf(const PositionContent& content)
{
    const QString notes = content.notes.trimmed();
    return notes == usualAssemblyName ? QString() : notes;
}

// On which side of which window one hangs.
QString placeOf(const PositionDraft& draft, const AssemblyModule& module)
{
    const auto joint = std::ranges::find(draft.connections, module.moduleIndex, &AssemblyConnection::toModuleIndex);
    const AssemblyModule* neighbour = joint == draft.connections.end() ? nullptr : draft.module(joint->fromModuleIndex);
    return neighbour ? joint->side + windowKeyOf(*neighbour) : QString();
}

// Hangs a window there where it stands in its own version; further out when another one has taken its place.
void joinWindow(PositionDraft& draft, AssemblyModule window, const PositionDraft& own)
{
    AssemblyConnection joint{.fromModuleIndex = window.moduleIndex};
    const AssemblyModule* neighbour = nullptr;
    for (qsizetype i = 0; i < own.modules.size() && !neighbour; ++i) { // that one may have gone: then where it hung
        const auto found =
            std::ranges::find(own.connections, joint.fromModuleIndex, &AssemblyConnection::toModuleIndex);
        if (found == own.connections.end())
            break;
        joint = *found;
        if (const AssemblyModule* next = own.module(joint.fromModuleIndex))
            neighbour = windowWithKey(draft, windowKeyOf(*next));
    }
    joint.fromModuleIndex = neighbour ? neighbour->moduleIndex : draft.modules.last().moduleIndex;
    const auto takesPlace = [&joint](const AssemblyConnection& other) {
        return other.fromModuleIndex == joint.fromModuleIndex && other.side == joint.side;
    };
    for (qsizetype i = 0; i < draft.connections.size(); ++i)
        if (const auto other = std::ranges::find_if(draft.connections, takesPlace); other != draft.connections.end())
            joint.fromModuleIndex = other->toModuleIndex;
    window.moduleIndex = std::ranges::max_element(draft.modules, {}, &AssemblyModule::moduleIndex)->moduleIndex + 1;
    joint.toModuleIndex = window.moduleIndex;
    draft.modules.append(window);
    draft.connections.append(joint);
    draft.isAssembly = true;
    placeAssemblyModules(draft.modules, draft.connections);
}

QJsonValue valueAt(QJsonValue document, const QStringList& path)
{
    for (const QString& key : path)
        document = document.toObject().value(key);
    return document;
}

class PositionMerge {
public:
    explicit PositionMerge(const PositionVersions& versions)
        : production_(versions.production), told_(versions.told), opened_(versions.opened), mine_(versions.mine),
          now_(versions.now), attempts_(versions.attempts)
    {
        recognizeJoinedWindows();
        for (const PositionDraft& draft : {opened_.draft, mine_.draft, now_.draft})
            for (const AssemblyModule& module : draft.modules)
                isOneSystem_ &= module.profileSystemId == now_.draft.activeModule().profileSystemId;
        documentMine_ = documentOf(mine_);
        documentNow_ = documentOf(now_);
        QList<QJsonObject> attempts;
        for (const PositionContent& attempt : attempts_)
            attempts.append(documentOf(attempt));
        merged_ = mergedChanges({.opened = documentOf(opened_),
            .mine = documentMine_,
            .now = documentNow_,
            .attempts = attempts,
            .told = versions.told});
        askAboutWhatWasTakenAway();
        askAboutWhatDoesNotGoTogether();
    }

    MergedPosition merged() const
    {
        return {.mine = contentWith(Preferred::mine),
            .theirs = contentWith(merged_.replaced.isEmpty() ? Preferred::mine : Preferred::theirs),
            .replaced = merged_.replaced};
    }

private:
    enum class Preferred { mine, theirs };

    // A window that both have joined at the same place is there once, and so is one that came with a save of the
    // member's to which he had no answer. For another one there is no room, nor for what hangs on it.
    void recognizeJoinedWindows()
    {
        const auto isJoined = [this](const AssemblyModule& module) {
            return !windowWithKey(opened_.draft, windowKeyOf(module));
        };
        for (const AssemblyModule& other : now_.draft.modules)
            for (AssemblyModule& own : mine_.draft.modules) {
                if (!isJoined(other) || windowWithKey(mine_.draft, windowKeyOf(other))
                    || placeOf(mine_.draft, own) != placeOf(now_.draft, other))
                    continue;
                const bool isSent = std::ranges::any_of(
                    attempts_, [&own](const PositionContent& attempt) { return attempt.draft.moduleWithId(own.id); });
                if (!isJoined(own) || (!isSent && jsonTextOf(own.construction) != jsonTextOf(other.construction))) {
                    withoutRoom_ += assemblyBranch(now_.draft, other.moduleIndex);
                    continue;
                }
                own.orderItemId = other.orderItemId;
                for (PositionContent& attempt : attempts_)
                    for (AssemblyModule& sent : attempt.draft.modules)
                        if (sent.id == own.id)
                            sent.orderItemId = other.orderItemId;
            }
    }

    Construction settled(Construction construction, const Construction& opened) const
    {
        return renewedConstruction(std::move(construction), {.production = production_, .opened = &opened});
    }

    QJsonObject decisionsOf(const Construction& window, const Construction& opened) const
    {
        QJsonObject decided;
        for (const auto& [decision, name] : decisions)
            decided.insert(name, jsonTextOf(settled(withDecision(opened, decision, window), opened)));
        return decided;
    }

    // Where a decision stands in the documents.
    QStringList pathOf(const QString& window, Decision decision) const
    {
        const bool isOfSystem = decision == Decision::drawing && !isOneSystem_;
        return isOfSystem ? QStringList{systemKey} : QStringList{windowsKey, window, codeOf(decisions, decision)};
    }

    bool isAsked(const QStringList& path) const
    {
        return std::ranges::find(merged_.replaced, path, &ReplacedValue::path) != merged_.replaced.end();
    }

    // Whatever hangs on a window goes with it: who keeps one that the other took away keeps the whole as he had it.
    void askAboutWhatWasTakenAway()
    {
        const auto isWholeWindow = [](const ReplacedValue& value) {
            return value.path.size() == 2 && value.path.first() == windowsKey;
        };
        if (!isAsked({jointsKey}) && std::ranges::any_of(merged_.replaced, isWholeWindow))
            merged_.replaced.append({{jointsKey}, documentNow_.value(jointsKey), documentMine_.value(jointsKey)});
    }

    // One may have made something impossible that the other has chosen: hardware for sashes that aren't there any more.
    void askAboutWhatDoesNotGoTogether()
    {
        for (const AssemblyModule& module : opened_.draft.modules) {
            const QString key = windowKeyOf(module);
            if (!windowWithKey(mine_.draft, key) || !windowWithKey(now_.draft, key))
                continue;
            Construction together = windowWith(key, Preferred::mine);
            together.hardwareSetAside = {}; // what it has in truth
            const QJsonObject held = decisionsOf(together, module.construction);
            const auto isHeld = [&](const Code<Decision>& decision) {
                const bool isOwn = isMine(pathOf(key, decision.member), Preferred::mine);
                return held.value(decision.word)
                    == valueAt(isOwn ? documentMine_ : documentNow_, {windowsKey, key, decision.word});
            };
            if (std::ranges::all_of(decisions, isHeld))
                continue;
            for (const auto& [decision, name] : decisions) {
                const QStringList path = pathOf(key, decision);
                const QJsonValue mine = valueAt(documentMine_, path), theirs = valueAt(documentNow_, path);
                const auto isKnown = [&](const ReplacedValue& told) {
                    return told.path == path && told.theirs == theirs;
                };
                if (mine != theirs && !isAsked(path) && std::ranges::none_of(told_, isKnown))
                    merged_.replaced.append({path, theirs, mine});
            }
        }
    }

    // Each decision as what it alone would have made of the window that was opened.
    QJsonObject documentOf(const PositionContent& content) const
    {
        QJsonObject windows;
        QStringList drawings;
        for (const AssemblyModule& module : content.draft.modules) {
            const QString key = windowKeyOf(module);
            const AssemblyModule* before = windowWithKey(opened_.draft, key);
            if (!before) // joined since
                before = windowWithKey(now_.draft, key);
            const QJsonObject decided = decisionsOf(module.construction, (before ? *before : module).construction);
            windows.insert(key, decided);
            if (windowWithKey(mine_.draft, key) && windowWithKey(now_.draft, key))
                drawings.append(key + decided.value(codeOf(decisions, Decision::drawing)).toString());
        }
        QJsonObject document{{notesKey, notesOf(content)}, {quantityKey, content.quantity},
            {jointsKey, jointsOf(content.draft)}, {windowsKey, windows}};
        if (!isOneSystem_) { // an assembled position has one, so its drawings belong together
            drawings.sort();
            document.insert(systemKey, drawings.join(u'\n'));
        }
        return document;
    }

    bool isMine(const QStringList& path, Preferred preferred) const
    {
        return isAsked(path) ? preferred == Preferred::mine
                             : valueAt(merged_.document, path) != valueAt(documentNow_, path);
    }

    PositionContent contentWith(Preferred preferred) const
    {
        const bool areJointsMine = isMine({jointsKey}, preferred);
        const PositionDraft& joined = areJointsMine ? mine_.draft : now_.draft;
        PositionDraft draft = joined;
        // What a colleague has joined elsewhere stays, whatever else is decided.
        for (const AssemblyModule& module : now_.draft.modules)
            if (const QString key = windowKeyOf(module); !windowWithKey(draft, key)
                && !windowWithKey(opened_.draft, key) && !withoutRoom_.contains(module.moduleIndex))
                joinWindow(draft, module, now_.draft);
        for (const AssemblyModule& module : QList(draft.modules))
            draft = withConstruction(std::move(draft), module.moduleIndex, windowWith(windowKeyOf(module), preferred));
        draft = builtAlike(std::move(draft));
        for (qsizetype i = 0; i < draft.connections.size(); ++i) {
            const PositionDraft& chosenIn = i < joined.connections.size() ? joined : now_.draft;
            draft.connections[i] = withColorOfFrames(draft.connections[i], chosenIn, draft);
        }
        placeAssemblyModules(draft.modules, draft.connections);
        takeIdentities(draft);
        return {.draft = draft,
            .notes = isMine({notesKey}, preferred) ? mine_.notes.trimmed() : now_.notes,
            .quantity = isMine({quantityKey}, preferred) ? mine_.quantity : now_.quantity};
    }

    Construction windowWith(const QString& key, Preferred preferred) const
    {
        const AssemblyModule *mine = windowWithKey(mine_.draft, key), *now = windowWithKey(now_.draft, key);
        if (!mine || !now)
            return (mine ? mine : now)->construction;
        Construction window = now->construction;
        for (const auto& [decision, name] : decisions)
            if (isMine(pathOf(key, decision), preferred))
                window = withDecision(std::move(window), decision, mine->construction);
        return window == now->construction ? window : settled(std::move(window), now->construction);
    }

    // A window that only one of the two knows takes over what the other has made of all of them.
    PositionDraft builtAlike(PositionDraft draft) const
    {
        const auto isKnownToBoth = [this](const AssemblyModule& module) {
            return windowWithKey(mine_.draft, windowKeyOf(module)) && windowWithKey(now_.draft, windowKeyOf(module));
        };
        const auto model = std::ranges::find_if(draft.modules, isKnownToBoth);
        if (model == draft.modules.end())
            return draft;
        const AssemblyModule known = *model;
        for (const AssemblyModule& module : QList(draft.modules))
            if (!isKnownToBoth(module))
                draft = withConstruction(std::move(draft), module.moduleIndex, builtLike(module, known, production_));
        return draft;
    }

    // The order's own record of each window, and the member's place in the whole.
    void takeIdentities(PositionDraft& draft) const
    {
        const QString active = windowKeyOf(mine_.draft.activeModule());
        if (const AssemblyModule* shown = windowWithKey(draft, active))
            draft.activeModuleIndex = shown->moduleIndex;
        for (AssemblyModule& module : draft.modules)
            if (const AssemblyModule* stored = windowWithKey(now_.draft, windowKeyOf(module))) {
                module.id = stored->id;
                module.item = stored->item;
                module.positionNumber = stored->positionNumber;
            }
    }

    const ProductionData& production_;
    const QList<ReplacedValue>& told_;
    const PositionContent& opened_;
    PositionContent mine_, now_;
    QList<PositionContent> attempts_;
    QList<int> withoutRoom_; // of the colleague's windows, where the member keeps his own
    bool isOneSystem_ = true;
    QJsonObject documentMine_, documentNow_;
    MergedChanges merged_;
};

} // namespace

QJsonObject comparableJson(const Construction& construction)
{
    QJsonObject json = construction.toJson(false);
    json.insert("rootSection"_L1, withoutIds(json.value("rootSection"_L1)));
    return json;
}

QString windowKeyOf(const AssemblyModule& module)
{
    return module.orderItemId.isEmpty() ? module.id : module.orderItemId;
}

const AssemblyModule* windowWithKey(const PositionDraft& draft, const QString& key)
{
    const auto found = std::ranges::find(draft.modules, key, windowKeyOf);
    return found == draft.modules.end() ? nullptr : &*found;
}

MergedPosition mergedPosition(const PositionVersions& versions)
{
    return PositionMerge(versions).merged();
}
