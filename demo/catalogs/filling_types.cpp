/*
 * Builds the fixed sample records for the kinds of filling and for their colours, marked as
 * belonging to demoMainProduction. The fillings in fillings.cpp repeat these ids as plain text,
 * "panel" or "color-golden-oak" for example, so an id changed here has to be changed there too.
 */
#include "demo/catalogs/catalogs.h"

using namespace Qt::StringLiterals;

QList<QJsonObject> demoFillingTypes()
{
    const auto type = [](const QString& id, const QString& code, const QString& name) {
        return QJsonObject{{u"id"_s, id}, {u"production_id"_s, demoMainProduction}, {u"system_code"_s, code},
            {u"name"_s, name}, {u"is_active"_s, true}};
    };
    return {type(u"panel"_s, u"sandwich_panel"_s, u"Сэндвич-панель"_s),
        type(u"grille"_s, u"custom_grille"_s, u"Вентиляционная решётка"_s),
        type(u"glass-unit"_s, u"glass_unit"_s, u"Стеклопакет"_s),
        type(u"single-glass"_s, u"single_glass"_s, u"Одиночное стекло"_s)};
}

QList<QJsonObject> demoFillingColors()
{
    const auto color = [](const QString& id, const QString& name, bool isActive = true) {
        return QJsonObject{
            {u"id"_s, id}, {u"production_id"_s, demoMainProduction}, {u"name"_s, name}, {u"is_active"_s, isActive}};
    };
    // Wenge is the one inactive colour, so the samples hold both states.
    return {color(u"color-golden-oak"_s, u"Золотой дуб"_s), color(u"color-anthracite"_s, u"Антрацит"_s),
        color(u"color-mahogany"_s, u"Махагон"_s), color(u"color-wenge"_s, u"Венге"_s, false)};
}
