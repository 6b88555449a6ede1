#pragma once

#include "core/json.h"
#include "documents/print_dialog/document_type.h"

// How the server prints a document of an order: its parts and its look. It renders every document.

struct PrintOptions {
    DocumentType documentType = DocumentType::productionSpecification;
    QString scope = QStringLiteral("order"); // "item", "selected_items"
    QString presetId = QStringLiteral("chief_standard"); // "custom" once the member has changed a part
    // These five come from the server and go back as they are.
    QString paperSize = QStringLiteral("A4");
    QString orientation = QStringLiteral("portrait");
    QString grouping = QStringLiteral("by_position");
    QString totalsMode = QStringLiteral("per_unit_and_total"); // or "total_only"
    bool showHeader = true;

    bool showDrawing = true;
    bool showSelectedElements = true;
    bool showProfileCuts = true;
    bool showReinforcementCuts = true;
    bool showGlazingBeadCuts = true;
    bool showGlassUnits = true;
    bool showHardware = true;
    bool showComponentLines = true;
    bool showGroupTotals = true;
    bool showPositionPrices = true;
    bool showTotalPrice = true;
    bool showWarnings = true;
    bool showComments = false;
    bool showAudit = false;
    bool highlightBlockers = true;
    bool includeBlockedPositions = false;
    bool pageBreakPerPosition = true;
    bool hasCustomerDiscount = false;
    double customerDiscountPercent = 0;
    QString footerText = {}; // closes an offer
    QString assemblySketchMode = QStringLiteral("summary"); // "compact", "standard"

    bool operator==(const PrintOptions&) const = default;
};

struct PrintSwitch {
    QLatin1StringView key;
    bool PrintOptions::*member;
};
inline constexpr PrintSwitch printSwitches[] = {
    {QLatin1StringView("show_header"), &PrintOptions::showHeader},
    {QLatin1StringView("show_drawing"), &PrintOptions::showDrawing},
    {QLatin1StringView("show_selected_elements"), &PrintOptions::showSelectedElements},
    {QLatin1StringView("show_profile_cuts"), &PrintOptions::showProfileCuts},
    {QLatin1StringView("show_reinforcement_cuts"), &PrintOptions::showReinforcementCuts},
    {QLatin1StringView("show_glazing_bead_cuts"), &PrintOptions::showGlazingBeadCuts},
    {QLatin1StringView("show_glass_units"), &PrintOptions::showGlassUnits},
    {QLatin1StringView("show_hardware"), &PrintOptions::showHardware},
    {QLatin1StringView("show_component_lines"), &PrintOptions::showComponentLines},
    {QLatin1StringView("show_group_totals"), &PrintOptions::showGroupTotals},
    {QLatin1StringView("show_position_prices"), &PrintOptions::showPositionPrices},
    {QLatin1StringView("show_total_price"), &PrintOptions::showTotalPrice},
    {QLatin1StringView("show_warnings"), &PrintOptions::showWarnings},
    {QLatin1StringView("show_comments"), &PrintOptions::showComments},
    {QLatin1StringView("show_audit"), &PrintOptions::showAudit},
    {QLatin1StringView("highlight_blockers"), &PrintOptions::highlightBlockers},
    {QLatin1StringView("include_blocked_positions"), &PrintOptions::includeBlockedPositions},
    {QLatin1StringView("page_break_per_position"), &PrintOptions::pageBreakPerPosition},
    {QLatin1StringView("customer_discount_enabled"), &PrintOptions::hasCustomerDiscount},
};

PrintOptions parsePrintOptions(const QJsonObject& json); // throws FormatError for a value of another kind
QJsonObject printOptionsJson(const PrintOptions& options);
// With these a document opens.
PrintOptions presetPrintOptionsFor(DocumentType documentType, const QString& scope = QStringLiteral("order"));

// What is asked of the server: the positions are named only where not the whole order is meant.
struct PrintRequest {
    PrintOptions options;
    QStringList itemIds; // that the member has chosen, also while he means the whole order

    bool isWholeOrder() const { return options.scope == QLatin1StringView("order"); }
    QStringList namedItemIds() const { return isWholeOrder() ? QStringList() : itemIds; }

    bool operator==(const PrintRequest&) const = default;
};
QJsonObject printRequestBody(const PrintRequest& request, const QString& orderId); // throws std::invalid_argument
