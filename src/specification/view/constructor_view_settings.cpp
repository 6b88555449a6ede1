/*
 * Holds the blocks of the constructor that can be switched on and off, the rules for switching
 * them, and their storage for each member. The settings are a set of flags; one table ties them to
 * the blocks people see, another to the keys in JSON. Loading and saving go through the second
 * table and keep the JSON as text in QSettings.
 */
#include "specification/view/constructor_view_settings.h"

#include "core/json.h"

#include <algorithm>

using namespace Qt::StringLiterals;

namespace {

struct StoredFlag {
    QLatin1StringView key;
    bool ConstructorViewSettings::*flag;
};

// Reading and writing both run over this table, so a flag that is missing here is neither saved
// nor restored. The keys are part of the stored format: under a changed key the old value isn't
// found, and the flag comes back as true.
constexpr StoredFlag storedFlags[] = {
    {"show_selected_profiles"_L1, &ConstructorViewSettings::showSelectedProfiles},
    {"show_position_preview"_L1, &ConstructorViewSettings::showPositionPreview},
    {"show_position_status"_L1, &ConstructorViewSettings::showPositionStatus},
    {"show_information_messages"_L1, &ConstructorViewSettings::showInformationMessages},
    {"show_diagnostic_codes"_L1, &ConstructorViewSettings::showDiagnosticCodes},
    {"show_statics"_L1, &ConstructorViewSettings::showStatics},
    {"show_interaction_hints"_L1, &ConstructorViewSettings::showInteractionHints},
};

// Each member has an entry of their own, so several can share one store.
QString preferenceKey(const QString& memberId)
{
    return u"constructor.view_settings.v1."_s + memberId;
}

} // namespace

const QList<PreviewBlock>& previewBlocks()
{
    static const QList<PreviewBlock> blocks{
        {PreviewBlockKind::selectedProfiles, u"selected-profiles"_s, u"view_carousel"_s,
            u"Карточки выбранных профилей"_s, u"Рама, импост, створка, штапик и их чертежи"_s,
            &ConstructorViewSettings::showSelectedProfiles},
        {PreviewBlockKind::positionPreview, u"position-preview"_s, u"fact_check"_s, u"Предпросмотр позиции"_s,
            u"Сводка выбранной конструкции справа от чертежа"_s, &ConstructorViewSettings::showPositionPreview},
        {PreviewBlockKind::interactionHints, u"interaction-hints"_s, u"lightbulb"_s, u"Подсказки под чертежом"_s,
            u"Правый клик, долгий тап и редактирование размеров"_s, &ConstructorViewSettings::showInteractionHints},
        {PreviewBlockKind::positionStatus, u"position-status"_s, u"rule"_s, u"Статус позиции"_s,
            u"Готовность, причины проверки и блокирующие замечания"_s, &ConstructorViewSettings::showPositionStatus},
        {PreviewBlockKind::informationMessages, u"information-messages"_s, u"info"_s, u"Информационные сообщения"_s,
            u"Пояснения внутри блока статуса позиции"_s, &ConstructorViewSettings::showInformationMessages, true},
        {PreviewBlockKind::diagnosticCodes, u"diagnostic-codes"_s, u"code"_s, u"Коды диагностики"_s,
            u"Технические коды причин для разработчика"_s, &ConstructorViewSettings::showDiagnosticCodes, true},
        {PreviewBlockKind::statics, u"statics"_s, u"straighten"_s, u"Карточка статики"_s,
            u"Рекомендательный статус и ссылка на подробности"_s, &ConstructorViewSettings::showStatics},
    };
    return blocks;
}

const PreviewBlock& previewBlock(PreviewBlockKind kind)
{
    // Each kind that is passed in needs its entry in previewBlocks(), as the result is
    // dereferenced without a comparison with the end.
    return *std::ranges::find(previewBlocks(), kind, &PreviewBlock::kind);
}

// Nested blocks live inside the position status and can be switched only while it is shown; the
// others are available at any time.
bool isBlockAvailable(const ConstructorViewSettings& settings, PreviewBlockKind kind)
{
    return settings.showPositionStatus || !previewBlock(kind).isNested;
}

// Works on a copy and returns it. A block that isn't available leaves the settings unchanged.
// Switching the status off doesn't touch the nested flags, so they are as before when it comes
// back.
ConstructorViewSettings togglePreviewBlock(ConstructorViewSettings settings, PreviewBlockKind kind)
{
    if (isBlockAvailable(settings, kind)) {
        bool& flag = settings.*previewBlock(kind).flag;
        flag = !flag;
    }
    return settings;
}

ConstructorViewSettings parseConstructorViewSettings(const QJsonValue& json)
{
    ConstructorViewSettings settings;
    // A key that is missing or holds something other than a boolean counts as true, so a flag that
    // older data doesn't know starts as shown.
    for (const StoredFlag& stored : storedFlags)
        settings.*stored.flag = json[stored.key].toBool(true);
    return settings;
}

QJsonObject constructorViewSettingsToJson(const ConstructorViewSettings& settings)
{
    QJsonObject json;
    for (const StoredFlag& stored : storedFlags)
        json[stored.key] = settings.*stored.flag;
    return json;
}

// Of the same store: an error once met stays with a QSettings for good, and the next attempt may go well.
static QSettings openedAnew(const QSettings& preferences)
{
    return QSettings(preferences.fileName(), preferences.format());
}

std::optional<ConstructorViewSettings> loadConstructorViewSettings(
    const QSettings& preferences, const QString& memberId)
{
    const QSettings store = openedAnew(preferences);
    // No value means that the store couldn't be asked, or not for whom. That differs from the
    // defaults below, which stand for a store that works but has nothing usable.
    if (memberId.isEmpty() || store.status() != QSettings::NoError)
        return std::nullopt;
    const QString stored = store.value(preferenceKey(memberId)).toString();
    try {
        return parseConstructorViewSettings(decodeJson(stored.toUtf8()));
    } catch (const FormatError&) { // nothing was stored, or something that nobody can read
        return ConstructorViewSettings();
    }
}

// Returns whether the settings have reached the store, so the caller can tell when they were not
// kept.
bool saveViewSettings(const QSettings& preferences, const QString& memberId, const ConstructorViewSettings& settings)
{
    QSettings store = openedAnew(preferences);
    store.setValue(preferenceKey(memberId), QString::fromUtf8(encodeJson(constructorViewSettingsToJson(settings))));
    // setValue() alone may leave the data in memory; after sync() the status also covers the
    // writing.
    store.sync();
    return store.status() == QSettings::NoError;
}
