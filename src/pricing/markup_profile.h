#pragma once

#include <QJsonObject>
#include <QMap>
#include <QString>

#include <optional>

// Markups under a name, for a kind of client or deal. A profile stays as the server sent it: {"id", "name", "scope",
// "can_edit", "markup_terms": {"default_markup_percent", "category_rules"}}.

QString profileScopeLabel(const QString& scope); // "Общий", "Мой"
bool compareMarkupProfiles(const QJsonObject& a, const QJsonObject& b); // by scope, then by name
void upsertMarkupProfile(QList<QJsonObject>& profiles, const QJsonObject& profile); // keeps them sorted

struct GroupMarkup {
    bool followsProfile = true;
    std::optional<double> own = {}; // per cent; one that follows keeps it for the next change of mind

    bool operator==(const GroupMarkup& other) const
    {
        return followsProfile == other.followsProfile && (followsProfile || own == other.own);
    }
};

// What a member edits of a profile. Only what differs from what he was shown is written, over the record as it is now:
// numbers that nobody touched go back exactly, and a colleague keeps his changes.
struct MarkupProfileForm {
    using Key = std::pair<QString, QString>; // category, price group

    QString name = {};
    std::optional<double> basePercent = {}; // nothing: the profile has none, or what was typed is no number
    QMap<Key, GroupMarkup> groups = {}; // all that a profile may have, and what else this one has

    static MarkupProfileForm of(const QJsonObject& profile);
    bool operator==(const MarkupProfileForm&) const = default;

    QJsonObject requestBody(const QJsonObject& profile, const MarkupProfileForm& shown) const;
    // What both changed since then, a line each, as `replacedText` words it.
    QString replacedIn(const QJsonObject& profile, const MarkupProfileForm& shown) const;
};

QString priceGroupLabel(const QString& group); // one that the client does not know is named by its code
QStringList priceGroupsOf(const MarkupProfileForm& profile, const QString& category); // in the order of their rows
