#pragma once

#include "core/json.h"

// The markups that new orders of a production start with, as the server keeps them: a general one for everything, a
// base for each category of products and one for each of its price groups. The server alone works out which is in
// force. Percents are texts as people write them: "45", also for "45.00".

struct MarkupCategory {
    QString key, label;
    bool isEnabled = false; // else it is still to come

    static MarkupCategory fromJson(const QJsonObject& json);
    bool operator==(const MarkupCategory&) const = default;
};

enum class MarkupLevel { production, category, group };

struct DefaultMarkupRule {
    QString categoryKey, groupKey, label;
    std::optional<bool> inherits; // the markup of the level above; nothing: the server has left it open
    QString percent; // its own; empty: none
    QString percentInForce;
    bool isEnabled = false; // else it is still to come

    static DefaultMarkupRule fromJson(const QJsonObject& json);
    MarkupLevel level() const;
    QString id() const { return categoryKey + u'|' + groupKey; }
};

struct DefaultMarkups {
    QList<MarkupCategory> categories;
    QList<DefaultMarkupRule> rules; // of one category
    QString generalPercent; // empty: not told
    QString categoryKey; // whose rules they are; empty: that of the request

    static DefaultMarkups fromJson(const QJsonObject& json);
    bool change(const DefaultMarkupRule& changed); // false: there is no such rule any more
    QString generalInForce() const; // the one told, else that of its rule, else the usual one
    std::optional<double> ownPercentOf(const DefaultMarkupRule& rule) const; // nothing: that of the level above
};

inline const QString usualMarkup = QStringLiteral("30"); // proposed where the server tells none
inline const QString markupProblem = QStringLiteral("Наценка должна быть числом не меньше 0.");
std::optional<double> parseMarkupPercent(const QString& typed); // "12,5"; nothing below 0, which only old ones are

// The rules as they are written. The general markup is none of them: it travels beside them.
QJsonArray buildMarkupRulesPayload(const DefaultMarkups& markups, const QString& categoryKey);
