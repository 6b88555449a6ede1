/*
 * Builds the list of profile finishes: the white base, films in nine colours for three choices of
 * side, acrylic coatings and paints. The records come from finish(), which fills in common
 * defaults, and are then adjusted by inserting a key again. Two of them are made unselectable with
 * a reason, so that this state occurs in the samples as well.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

namespace {

// The label is also used as color_label. Selectable and "colored_profile" are defaults that
// callers may overwrite afterwards.
QJsonObject finish(const QString& code, const QString& label, const QString& type, const QString& source,
    const QString& side, const QString& swatch)
{
    return {{u"code"_s, code}, {u"label"_s, label}, {u"finish_type"_s, type}, {u"application_source"_s, source},
        {u"side"_s, side}, {u"swatch_hex"_s, swatch}, {u"color_label"_s, label}, {u"is_active"_s, true},
        {u"is_selectable"_s, true}, {u"price_basis"_s, u"colored_profile"_s}};
}

// Leaves is_active as it is: the finish stays in the list, and the reason says why it cannot be
// picked.
void disable(QJsonObject& finish, const QString& reason)
{
    finish.insert("is_selectable"_L1, false);
    finish.insert("disabled_reason"_L1, reason);
}

struct Color {
    QString code;
    QString label;
    QString swatch;
    bool isOld = false; // older clients can store it, too
};

QList<QJsonObject> films()
{
    static const QList<Color> colors{
        {u"anthracite"_s, u"Антрацит"_s, u"#3B4045"_s, true},
        {u"golden_oak"_s, u"Золотой дуб"_s, u"#B07A3C"_s, true},
        {u"mahogany"_s, u"Махагон"_s, u"#5E2B22"_s, true},
        {u"walnut"_s, u"Орех"_s, u"#6E4A2F"_s},
        {u"dark_oak"_s, u"Тёмный дуб"_s, u"#4A3423"_s},
        {u"chocolate"_s, u"Шоколадно-коричневый"_s, u"#43302A"_s},
        {u"quartz_grey"_s, u"Кварцевый серый"_s, u"#6C6E6B"_s},
        {u"winchester"_s, u"Винчестер"_s, u"#A5743F"_s},
        {u"white_ash"_s, u"Белый ясень"_s, u"#E9E6DF"_s},
    };
    QList<QJsonObject> films;
    for (const Color& color : colors) {
        for (const QString& side : {u"outside"_s, u"inside"_s, u"both"_s}) {
            // Both sides is the plain form without a suffix: "film_walnut" beside
            // "film_walnut_outside" and "film_walnut_inside".
            const QString code = u"film_"_s + color.code + (side == "both"_L1 ? QString() : u'_' + side);
            QJsonObject film =
                finish(code, color.label, u"film_lamination"_s, u"production_lamination"_s, side, color.swatch);
            film.insert("color_code"_L1, color.code);
            // The old fields keep colour and side apart, whereas the code joins them. Colours
            // without the mark do not get these fields at all.
            if (color.isOld) {
                film.insert("legacy_lamination_color"_L1, color.code);
                film.insert("legacy_lamination_type"_L1, side);
            }
            // One side of one colour is blocked, while mahogany inside and on both sides stays
            // selectable.
            if (code == "film_mahogany_outside"_L1)
                disable(film, u"Плёнка закончилась, поставка через две недели"_s);
            films.append(film);
        }
    }
    return films;
}

} // namespace

QList<QJsonObject> demoFinishes()
{
    // White is the one finish with a price basis of its own, so the default is replaced before the
    // list is started.
    QJsonObject white =
        finish(u"base_white"_s, u"Белый ПВХ"_s, u"base_white"_s, u"supplier_profile"_s, u"none"_s, u"#F2F0EA"_s);
    white.insert("price_basis"_L1, u"white_profile"_s);
    QList<QJsonObject> finishes{white};
    finishes += films();
    for (const auto& [code, label, swatch] : {std::tuple{u"acrylic_anthracite"_s, u"Акрил антрацит"_s, u"#383E42"_s},
             {u"acrylic_silver"_s, u"Акрил серебро"_s, u"#A7ABAD"_s},
             {u"acrylic_bronze"_s, u"Акрил бронза"_s, u"#5A4632"_s}}) {
        finishes.append(finish(code, label, u"acrylic_coating"_s, u"supplier_profile"_s, u"outside"_s, swatch));
        // Changes the record just appended, so it has to follow the append directly.
        finishes.last().insert("supplier_article_pattern"_L1, u"GD-*"_s);
    }
    for (const auto& [code, label, swatch] : {std::tuple{u"paint_7016"_s, u"RAL 7016 серый антрацит"_s, u"#383E42"_s},
             {u"paint_8017"_s, u"RAL 8017 шоколад"_s, u"#442F29"_s},
             {u"paint_6005"_s, u"RAL 6005 зелёный мох"_s, u"#114232"_s},
             {u"paint_9005"_s, u"RAL 9005 чёрный"_s, u"#0E0E10"_s}})
        finishes.append(finish(code, label, u"paint"_s, u"production_painting"_s, u"both"_s, swatch));
    // Means paint_9005 by its position. A paint added behind it would be disabled in its place.
    disable(finishes.last(), u"Краску согласуют с поставщиком"_s);
    return finishes;
}
