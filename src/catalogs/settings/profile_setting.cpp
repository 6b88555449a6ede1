/*
 * Ties each setting to its word on the server, its default, its label and its choices, in one
 * constant table that is built on the first call. Callers get a reference into that static table,
 * so they may keep it without copying.
 */
#include "catalogs/settings/profile_setting.h"

#include <QMap>

using namespace Qt::StringLiterals;

const SettingKey& keyOf(ProfileSetting setting)
{
    using enum ProfileSetting;
    // Shared by the two yes-or-no settings. The codes are the very texts that `isSettingOn`
    // compares with, so they can't be reworded like the labels.
    static const QList<std::pair<QString, QString>> yesOrNo{{u"true"_s, u"да"_s}, {u"false"_s, u"нет"_s}};
    // Where there are choices, the default has to be one of their codes, because reading falls
    // back to it. The two allowances have an empty default: nothing is made up where none is set.
    static const QMap<ProfileSetting, SettingKey> keys{
        {glazingGap, {u"glazing_gap_mm"_s, u"5"_s, u"Зазор на стеклопакет"_s}},
        {stockLength, {u"stock_length_mm"_s, u"6500"_s, u"Длина хлыста"_s}},
        {reinforcementStockLength, {u"reinforcement_stock_length_mm"_s, u"6000"_s, u"Длина армирования"_s}},
        {weldAllowance, {u"weld_allowance_per_end_mm"_s, {}, u"Припуск на сварочный шов"_s}},
        {mullionAllowance, {u"mullion_machining_allowance_per_end_mm"_s, {}, u"Припуск на обработку импоста"_s}},
        {systemMinAngle, {u"nonstandard_system_min_acute_angle_deg"_s, u"10"_s, u"Системный минимум острого угла"_s}},
        {mullionMinAngle, {u"nonstandard_mullion_min_acute_angle_deg"_s, u"30"_s, u"Минимальный угол импоста"_s}},
        {sashMinAngle, {u"nonstandard_sash_min_acute_angle_deg"_s, u"15"_s, u"Минимальный угол створки"_s}},
        {bendingRadius, {u"nonstandard_min_frame_bending_radius_mm"_s, u"0"_s, u"Минимальный радиус гибки ПВХ-рамы"_s}},
        {validationMode,
            {u"nonstandard_validation_mode"_s, u"block"_s, u"Реакция конструктора на ограничение"_s,
                {{u"block"_s, u"Не разрешать"_s}, {u"warn"_s, u"Предупреждать"_s}}}},
        {hardwareWarning,
            {u"nonstandard_warn_when_no_hardware_match"_s, u"true"_s, u"Предупреждать о несовместимой фурнитуре"_s,
                yesOrNo}},
        {archFabrication,
            {u"nonstandard_arch_fabrication_mode"_s, u"separate_segment"_s, u"Изготовление полукруглой арки с ногами"_s,
                {{u"separate_segment"_s, u"Отдельный арочный сегмент"_s},
                    {u"continuous_with_legs"_s, u"Цельногнутая деталь с ногами"_s}}}},
        {archReinforcement,
            {u"nonstandard_arch_reinforce_continuous_with_legs"_s, u"false"_s,
                u"Армировать цельногнутую арку с ногами"_s, yesOrNo}},
        {horizontalMullions,
            {u"profile_mullion_horizontal_mounting_mode"_s, u"with_plug"_s, u"Горизонтальный импост"_s,
                {{u"with_plug"_s, u"Соединительная колодка с заглушкой"_s},
                    {u"silicone"_s, u"Установка на силикон"_s}}}},
    };
    // The result of the search is used unchecked, so each value of the enum needs its row above;
    // add the two together.
    return *keys.constFind(setting);
}
