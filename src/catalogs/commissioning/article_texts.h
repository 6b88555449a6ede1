#pragma once

#include "catalogs/commissioning/article_slot.h"

// How people read the slots of a maker's catalog and the articles that fit them.

QString hardwareSlotTitle(const ArticleSlot& slot); // "Поворотно-откидная створка — Привод — верхний узел"
QString hardwareSlotHint(const ArticleSlot& slot); // for which sashes it is, and the catalog's article
QString candidateText(const ArticleCandidate& candidate); // code, name and details
QString hardwareCandidateDetails(const ArticleCandidate& candidate); // "ось 13 мм, уплотнение 4 мм"; may be empty

// The first part of the server's label that is written for people.
QString slotTitleFromLabel(const QString& label);
QString variantText(const QString& code); // "seal_4_0" gives "уплотнение 4 мм"
QString handingText(const QString& code);
