#pragma once

#include "specification/statics/statics_texts.h"
#include "ui/controls/card.h"
#include "ui/dialogs/dialog.h"

// All that the server tells about its check against the wind.
class StaticsDetailsDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    StaticsDetailsDialog(const QJsonObject& analysis, const StaticsStatusView& status);

private:
    void addHeading(const QString& title);
    void addRows(const QString& title, const StaticsDetailsRows& rows);
    void addLines(const QString& title, const QStringList& lines);
    void addMembers(const QList<QJsonObject>& members);
};

// One mullion of the window as a beam.
class StaticsMemberCard : public Card {
    Q_OBJECT

public:
    explicit StaticsMemberCard(const QJsonObject& member, QWidget* parent = nullptr);
};
