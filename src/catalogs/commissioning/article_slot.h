#pragma once

#include "catalogs/commissioning/commissioning.h"

#include <optional>

// Which article a production takes by default in one case that a maker's catalog tells apart, such as the drive of a
// turn-tilt sash 801 to 1200 mm high. Futuruss, MACO and Roto send them; what a maker does not know of stays empty.

struct RebateSize { // of a sash, in whole millimetres; either end may be open
    std::optional<qint64> from, to;
};

struct ArticleCandidate {
    QString code;
    QString name;
    RebateSize height, width;
    std::optional<double> axisMm;
    QString handing; // "left", "universal"
    QString variant; // "seal_4_0"
    bool isDefault = false; // in the maker's catalog
    QStringList details; // what sets it apart from the others
    QStringList dependencies; // what has to come with it
    QString availability; // why it may be hard to get
};

struct ArticleSlot {
    QString key;
    QString label; // the server's, partly in codes: `hardwareSlotTitle` is for people
    QString preferredArticle; // the production's
    QString defaultArticle; // the catalog's
    QString componentType, componentFamily, packageFamily; // "drive", "drive_turn_tilt_kyo"
    QString openingMode, handleMode; // "turn_tilt", "KYS"
    QString placement; // "top"
    QString strikeGeometry, strikeRole; // of a strike plate that has to fit the profile
    QString profileSystem; // its name
    std::optional<qint64> grooveAxisMm;
    RebateSize height, width;
    QString notes;
    QString selectionMode; // "choice"
    bool isAssortmentApplied = false; // only what the supplier delivers is among the candidates
    QString blocker; // why there is no article
    QList<ArticleCandidate> candidates;
};

// `unnamed` is the label of slots that have none.
QList<ArticleSlot> articleSlotsOf(const QJsonObject& onboarding, QStringView key, const QString& unnamed = {});

// The article of each slot, by its key: what the member chose, else the production's, else the catalog's. Slots with
// the same key share it, and what the last one brings counts.
using ArticleSelection = QHash<QString, QString>;
ArticleSelection selectionMapOfSlots(const QList<ArticleSlot>& places, const Commissioning& commissioning);

const ArticleCandidate* candidateOf(const ArticleSlot& slot, const QString& article); // null: it is none of them
// What the field of a slot can show: its article, when that is one of its candidates.
QString shownArticleOf(const ArticleSlot& slot, const ArticleSelection& selection);

// A drop-down with the slot's candidates. `articleDecided` is the `decided` of every maker that has such rows.
OnboardingRow articleRow(const ArticleSlot& slot, const QString& article);
QString articleRowKey(const ArticleSlot& slot);
Commissioning articleDecided(Commissioning commissioning, const QString& rowKey, const QString& value);

// As it is saved; a slot without an article is left out.
void appendPreferredArticle(QJsonArray& saved, const ArticleSlot& slot, const QString& article);
