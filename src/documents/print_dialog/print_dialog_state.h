#pragma once

#include "documents/print_dialog/print_options.h"

// What the server says to a document before it is made.
struct PrintDialogState {
    PrintOptions options; // as the server would print it
    int totalPositions = 0;
    int blockedPositions = 0;
    bool canExportPdf = false;
    bool requiresBlockedConfirmation = false;
    // How far the price of an issued offer may go down for this client.
    std::optional<double> discountLimitAmount = {};
    std::optional<double> discountMaxPercent = {};
    std::optional<double> totalCost = {};
};
PrintDialogState parsePrintDialogState(const QJsonObject& answer); // throws FormatError

using KnownPrintState = std::optional<PrintDialogState>;

// Why the server makes no new document; empty: it does.
QString blockedPositionsHint(DocumentType documentType, const KnownPrintState& state);
// Whether the document may be made. An issued offer can be printed again although its positions are blocked today.
bool canRunDocumentAction(DocumentType documentType, bool hasIssuedOfferWithLines, const KnownPrintState& state);

// The client's personal discount.
double customerDiscountMaxPercent(const KnownPrintState& state);
double customerDiscountLimitAmount(const KnownPrintState& state);
bool customerDiscountAvailable(const PrintOptions& options, const KnownPrintState& state);
double clampCustomerDiscount(double percent, const KnownPrintState& state);
PrintOptions reconcileCustomerDiscount(PrintOptions options, const PrintDialogState& state);
QString customerDiscountHint(const PrintOptions& options, const KnownPrintState& state);
QString formatDiscountPercent(double percent); // "12.5"
