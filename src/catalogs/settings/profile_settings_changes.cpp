/*
 * Turns settings into a flat list of keyed, readable texts and compares such lists. `shownBy`
 * makes the list with the member's changes, and the same walk over an `asStored` copy gives the
 * server's side. Unsaved changes and clashes with a colleague both come from comparing the texts
 * under equal keys, and `noteSent` keeps the texts of a save for later comparisons.
 */
#include "catalogs/settings/profile_settings.h"
#include "core/json.h"
#include "core/replaced_words.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

// One thing that a member can change, in the words of the screen.
struct ShownValue {
    // The prefix keeps the values of one id apart, and those of an element from those of a link:
    // "main:" and "main assignment:".
    QString key; // the same in each reading
    QString name, text;
};

// 5 and "5,0" are one value.
QString readable(const QString& text)
{
    const auto number = parseNumericText(QStringView(text));
    return number ? textOf(*number) : text.trimmed();
}

QString readable(bool isOn)
{
    return isOn ? u"да"_s : u"нет"_s;
}

QString readable(const ProfileSettings& settings, ProfileSetting setting)
{
    const QString text = settingText(settings, setting);
    for (const auto& [code, words] : keyOf(setting).choices)
        if (code == text)
            return words;
    return readable(text);
}

void addLink(QList<ShownValue>& values, const ProductionLink& link)
{
    // Both names go in with one `arg` call, so a "%2" within the first name is not filled with the
    // second.
    const QString name = u"«%1» (%2), "_s.arg(link.target.name, link.source.name);
    values.append({{u"assigned:"_s + link.id, name + u"назначен"_s, readable(link.isEnabled)},
        {u"main assignment:"_s + link.id, name + u"основное назначение"_s, readable(link.isDefault)},
        {u"quantity:"_s + link.id, name + u"количество"_s, readable(link.quantity)},
        {u"unit:"_s + link.id, name + u"единица"_s, link.unit.trimmed()},
        {u"notes:"_s + link.id, name + u"примечание"_s, link.notes.trimmed()}});
}

QList<ShownValue> shownBy(const ProfileSettings& settings)
{
    QList<ShownValue> values;
    // Counts through the enum, so `horizontalMullions` has to stay its last value: a setting
    // placed after it would be left out of every comparison.
    for (int i = 0; i <= int(ProfileSetting::horizontalMullions); ++i) {
        const auto setting = ProfileSetting(i);
        values.append({keyOf(setting).word, keyOf(setting).name, readable(settings, setting)});
    }
    for (const ProfileStrikeHardwareSystem& system : settings.strikePlates.value.hardwareSystems)
        for (const ProfileStrikeSetting& setting : system.settings) {
            const QString code = strikeChoice(settings, system, setting);
            const auto choice = std::ranges::find(setting.choices, code, &ProfileStrikeChoice::code);
            // A code that is no longer among the choices is shown as it is, so it still takes part
            // in the comparison.
            values.append({strikeSelectionKey(system, setting), u"%1 (%2)"_s.arg(setting.label, system.name()),
                choice == setting.choices.end() ? code : choice->label});
        }
    for (const ProductionElement& stored : settings.elements) {
        const ProductionElement element = asSet(settings, stored);
        const QString name = u"«%1», "_s.arg(element.name);
        values.append({{u"available:"_s + element.id, name + u"доступен"_s, readable(element.isEnabled)},
            {u"main:"_s + element.id, name + u"основной"_s, readable(element.isDefault)}});
    }
    for (const ProductionLink& link : settings.links)
        addLink(values, asSet(settings, link));
    return values;
}

ProfileSettings asStored(ProfileSettings settings)
{
    settings.changes = {};
    return settings;
}

QHash<QString, QString> textsByKey(const QList<ShownValue>& values)
{
    QHash<QString, QString> texts;
    for (const ShownValue& value : values)
        texts.insert(value.key, value.text);
    return texts;
}

} // namespace

bool hasUnsavedChanges(const ProfileSettings& settings)
{
    // Texts are compared, not entries in `changes`: what was switched there and back again leaves
    // nothing unsaved.
    return settings.mayBeStored || textsByKey(shownBy(settings)) != textsByKey(shownBy(asStored(settings)));
}

QStringList changedByColleague(const ProfileSettings& before, const ProfileSettings& now)
{
    const auto opened = textsByKey(shownBy(asStored(before))), mine = textsByKey(shownBy(now));
    const QList<ShownValue> theirs = shownBy(asStored(now));
    QStringList fields;
    for (const ShownValue& value : theirs) {
        // A key that wasn't there before falls back to its own text, so a newly added element is
        // no clash.
        const bool isTheirs = opened.value(value.key, value.text) != value.text;
        // Opened with 5, the member has 6: a 7 from the server is reported, a 6 is not, since both
        // agree. Nor is a text that an earlier save of his own sent.
        if (isTheirs && mine[value.key] != value.text && !before.sent.contains(value.key, value.text))
            fields.append(replacedText(value.name, value.text, mine[value.key]));
    }
    const auto left = textsByKey(theirs);
    for (const ShownValue& value : shownBy(before))
        if (!left.contains(value.key) && value.text != opened[value.key])
            fields.append(replacedText(value.name, u"удалено"_s, value.text));
    return fields;
}

void noteSent(ProfileSettings& settings)
{
    // Adds to the earlier texts under the same key: after several broken saves the server may hold
    // a value from any of them.
    for (const ShownValue& value : shownBy(settings))
        settings.sent.insert(value.key, value.text);
}
