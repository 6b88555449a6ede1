/*
 * Shows the dialogs that choose, replace and measure a connector between modules. Each exhibit
 * opens its dialog over an empty page, and they share one list of options and one joint. These
 * constants stand above the exhibits because objects of one file are initialised in the order of
 * their definition.
 */
#include "positions/connector_dialogs.h"
#include "tools/gallery/exhibit.h"

using namespace Qt::StringLiterals;

namespace {

// The options differ in state: the first has a price, the second lacks one and has unconfirmed
// reinforcement, and the third has a blocker and is not marked selectable. Keep the blocked one
// last, since the unfit exhibit takes it with last().
const QList<ConnectorProfileOption> connectorOptions{
    {.id = u"20"_s,
        .article = u"C-20"_s,
        .name = u"Соединитель 20 мм"_s,
        .sectionDepthMm = 70,
        .jointGapMm = 20,
        .pricePerMeter = 412.5,
        .reinforcementStatus = u"not_required"_s,
        .isSelectable = true},
    {.id = u"60"_s,
        .article = u"C-60"_s,
        .name = u"Соединитель 60 мм, усиленный, для широких простенков и эркеров"_s,
        .sectionDepthMm = 70,
        .jointGapMm = 60,
        .pricingStatus = u"price_incomplete"_s,
        .pricingIssues = {u"Нет закупочной цены соединителя"_s},
        .reinforcementStatus = u"unconfirmed"_s,
        .isSelectable = true},
    {.id = u"70"_s,
        .article = u"C-70"_s,
        .name = u"Соединитель 70 мм"_s,
        .jointGapMm = 70,
        .finishMode = u"matching_frame"_s,
        .blockers = {u"Нет артикула в цвет рамы"_s}},
};
// Its element is the option with the id "60", so the replacement dialog starts from a connector
// that is also in the list.
const AssemblyConnection joint{.profileSystemElementId = u"60"_s, .jointGapMm = 60};

QWidget* emptyPage()
{
    return new QWidget;
}

const Exhibit connectorChoice(u"connector-choice"_s, emptyPage,
    [](QWidget& page) { openDialog(page, new ConnectorChoiceDialog(u"right"_s, u"white"_s, connectorOptions)); });
const Exhibit unfitConnector(u"connector-choice-unfit"_s, emptyPage, [](QWidget& page) {
    openDialog(page, new ConnectorChoiceDialog(u"top"_s, u"matching_frame"_s, {connectorOptions.last()}));
});
const Exhibit connectorReplacement(u"connector-replacement"_s, emptyPage,
    [](QWidget& page) { openDialog(page, new ReplaceConnectorDialog(joint, connectorOptions)); });
const Exhibit connectorLength(
    u"connector-length"_s, emptyPage, [](QWidget& page) { openDialog(page, new ConnectorLengthDialog(joint, 1430)); });

} // namespace
