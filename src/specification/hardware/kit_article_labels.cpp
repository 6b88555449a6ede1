#include "specification/hardware/kit_article_labels.h"

using namespace Qt::StringLiterals;

namespace {

struct KitLabel {
    QLatin1StringView code;
    QStringView text;
};

constexpr KitLabel kitFamilies[] = {
    {"drive_turn_tilt_kyo_k15_security"_L1, u"Гетриба/привод SE"},
    {"drive_turn_tilt_kyo_k15_security_fanlight"_L1, u"Гетриба/привод SE"},
    {"drive_turn_tilt_tilt_first_kyo_security"_L1, u"Гетриба/привод SE"},
    {"drive_turn_tilt_kys_mushroom"_L1, u"Гетриба/привод SE"},
    {"corner_transfer_microvent"_L1, u"Угловая передача с микропроветриванием"},
    {"drive_espagnolette_turn_top"_L1, u"Шпингалет привода 180°"},
    {"drive_espagnolette_turn_bottom"_L1, u"Шпингалет привода 90°"},
    {"drive_espagnolette_turn_top_se"_L1, u"Противовзломный шпингалет привода 180°"},
    {"drive_espagnolette_turn_bottom_se"_L1, u"Противовзломный шпингалет привода 90°"},
    {"stulp_drive_espagnolette_top"_L1, u"Шпингалет штульпового привода 180°"},
    {"stulp_drive_espagnolette_bottom"_L1, u"Шпингалет штульпового привода 90°"},
    {"stulp_espagnolette_top"_L1, u"Штульповый шпингалет верхний"},
    {"stulp_espagnolette_bottom"_L1, u"Штульповый шпингалет нижний"},
    {"strike_plate_standard_profile"_L1, u"Обычная ответная планка"},
    {"strike_plate_turn_tilt_profile"_L1, u"Поворотно-откидная ответная планка"},
    {"strike_plate_stulp_espagnolette_profile"_L1, u"Ответная планка штульпового шпингалета"},
    {"strike_plate_security_profile"_L1, u"Противовзломная ответная планка"},
    {"strike_plate_security_bottom_profile"_L1, u"Нижняя противовзломная ответная планка"},
    {"strike_plate_microvent_profile"_L1, u"Ответная планка микровентиляции"},
    {"strike_plate_tilt_first_13mm_side"_L1, u"Ответная планка Tilt First"},
    {"hinge_upper_frame_130kg"_L1, u"Верхняя петля на раме, 130 кг"},
    {"hinge_upper_sash_9mm"_L1, u"Верхняя петля на створке, 9 мм"},
    {"hinge_upper_sash_13mm"_L1, u"Верхняя петля на створке, 13 мм"},
    {"hinge_upper_sash_adjustable"_L1, u"Верхняя петля на створке, регулируемая"},
    {"hinge_middle_sash_adjustable_9mm"_L1, u"Средняя петля на створке, регулируемая 9 мм"},
    {"hinge_middle_sash_adjustable_13mm"_L1, u"Средняя петля на створке, регулируемая 13 мм"},
    {"hinge_lower_frame_100kg"_L1, u"Нижняя петля на раме, 100 кг"},
    {"hinge_lower_frame_130kg"_L1, u"Нижняя петля на раме, усиленная 130 кг"},
    {"hinge_lower_sash_3mm"_L1, u"Нижняя петля на створке, штифт 3 мм"},
    {"hinge_lower_sash_6mm"_L1, u"Нижняя петля на створке, усиленная, штифт 6 мм"},
    {"mishandling_device_9mm"_L1, u"Блокиратор, 9 мм"},
    {"mishandling_device_13mm"_L1, u"Блокиратор, 13 мм"},
    {"mishandling_lift_pad"_L1, u"Подкладка для приподнимателя"},
};

constexpr KitLabel kitTypes[] = {
    {"drive"_L1, u"Гетриба/привод"},
    {"scissors"_L1, u"Ножницы"},
    {"corner_transfer"_L1, u"Угловая передача"},
    {"long_corner_transfer"_L1, u"Удлинённая угловая передача"},
    {"drive_espagnolette"_L1, u"Шпингалет привода"},
    {"tilt_turn_espagnolette"_L1, u"Поворотно-откидной шпингалет"},
    {"middle_lock"_L1, u"Средний запор"},
    {"extension"_L1, u"Удлинитель"},
    {"additional_lock"_L1, u"Дополнительный запор"},
    {"stulp_drive"_L1, u"Штульповой привод"},
    {"stulp_drive_espagnolette"_L1, u"Шпингалет штульпового привода"},
    {"stulp_espagnolette"_L1, u"Штульповый шпингалет"},
    {"holder"_L1, u"Держатель"},
    {"hinge"_L1, u"Петля"},
    {"middle_press"_L1, u"Средний прижим"},
    {"strike_plate"_L1, u"Ответная планка"},
    {"hinge_cover"_L1, u"Декоративные накладки петель"},
    {"mishandling_device"_L1, u"Блокиратор"},
};

template <std::size_t count> QString kitLabelOf(const KitLabel (&labels)[count], const QString& code)
{
    for (const KitLabel& label : labels)
        if (label.code == code)
            return label.text.toString();
    return {};
}

} // namespace

QString kitFamilyLabel(const QString& familyCode)
{
    return kitLabelOf(kitFamilies, familyCode);
}

QString kitTypeLabel(const QString& typeCode)
{
    return kitLabelOf(kitTypes, typeCode);
}
