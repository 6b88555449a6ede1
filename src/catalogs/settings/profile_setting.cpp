#include "catalogs/settings/profile_setting.h"

#include <QMap>

using namespace Qt::StringLiterals;

const SettingKey& keyOf(ProfileSetting setting)
{
    using enum ProfileSetting;
    static const QMap<ProfileSetting, SettingKey> keys{
        {glazingGap, {u"glazing_gap_mm"_s, u"5"_s, u"Зазор на стеклопакет"_s}},
        {stockLength, {u"stock_length_mm"_s, u"6500"_s, u"Длина хлыста"_s}},
        {reinforcementStockLength, {u"reinforcement_stock_length_mm"_s, u"6000"_s, u"Длина армирования"_s}},
        {weldAllowance, {u"weld_allowance_per_end_mm"_s, {}, u"Припуск на сварочный шов"_s}},
        {mullionAllowance, {u"mullion_machining_allowance_per_end_mm"_s, {}, u"Припуск на обработку импоста"_s}},
        {systemMinAngle, {u"nonstandard_system_min_acute_angle_deg"_s, u"10"_s, u"Системный минимум острого угла"_s}},
        {mullionMinAngle, {u"nonstandard_mullion_min_acute_angle_deg"_s, u"30"_s, u"Минимальный угол импоста"_s}},
        {sashMinAngle, {u"nonstandard_sash_min_acute_angle_deg"_s, u"15"_s, u"Минимальный угол створки"_s}},
        {bendingRadius, {u"nonstandard_min_frame_bending_radius_mm"_s, u"0"_s, u"Минимальный радиус гибки"_s}},
        {validationMode, {u"nonstandard_validation_mode"_s, u"block"_s, u"Реакция конструктора"_s}},
        {hardwareWarning, {u"nonstandard_warn_when_no_hardware_match"_s, u"true"_s, u"Предупреждение о фурнитуре"_s}},
        {archFabrication, {u"nonstandard_arch_fabrication_mode"_s, u"separate_segment"_s, u"Изготовление арок"_s}},
        {archReinforcement, {u"nonstandard_arch_reinforce_continuous_with_legs"_s, u"false"_s, u"Армирование арок"_s}},
        {horizontalMullions,
            {u"profile_mullion_horizontal_mounting_mode"_s, u"with_plug"_s, u"Монтаж горизонтальных импостов"_s}},
    };
    return *keys.constFind(setting);
}
