#pragma once

#include "construction/construction.h"
#include "construction/summary_block.h"

// The few lines that tell people what a position is: beside the constructor and in the list of an order.
struct PositionSummary {
    QString title; // "Окно Система 70, антрацит, снаружи"
    QString constructionLine; // "Двустворчатое 1300×1400 мм"
    std::optional<SummaryBlock> glass;
    std::optional<SummaryBlock> hardware;
    bool operator==(const PositionSummary&) const = default;
};

// The server's own summary, the `commercial_preview` of a position; nothing when its title or size line is missing.
std::optional<PositionSummary> readCommercialPreview(const QJsonValue& value);

// The same, made from the construction. Given glass and profile name stand in for the construction's own.
PositionSummary buildPositionSummary(
    const Construction& construction, const std::optional<GlassSnapshot>& glass = {}, const QString& profileName = {});

QString openingSummaryWord(const SectionNode& root); // "Двустворчатое"
QString laminationWords(const Construction& construction); // "антрацит, снаружи", or empty
QString colorWords(const Construction& construction); // "Антрацит, снаружи", "белый"
