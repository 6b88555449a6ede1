#pragma once

#include "catalogs/settings/profile_settings_state.h"
#include "ui/lists/row_source.h"

#include <QWidget>

class CheckRow;
class DetailLine;
class ElidedLabel;
class FlowLayout;
class StatusChip;
class SwitchRow;
class TextField;

// A reinforcement or component that goes with a profile: whether the production uses it there, whether it is the usual
// one among those that compete with it, and what the production knows better than the catalog.
class LinkRow : public QWidget {
    Q_OBJECT

public:
    LinkRow(ProfileSettingsState& state, const ProductionLink& link);

    void refresh(const ProductionLink& link); // as the member has set it
    QWidget* placeOf(const SettingsProblem& problem) const; // the field that it is about

private:
    QWidget* buildTexts(const ProductionLink& link);
    QWidget* buildSwitches(const ProductionLink& link);
    QWidget* buildFields(bool isComponent);
    TextField* addField(TextField* field, const QString& name, int width,
        ProfileSettings (*edit)(ProfileSettings settings, const QString& linkId, const QString& typed));
    void refreshFields(const ProductionLink& link, bool isActive);

    ProfileSettingsState& state_;
    QString linkId_;
    CheckRow* isDefault_;
    SwitchRow* isEnabled_;
    DetailLine *inactive_, *problem_;
    QWidget* fields_;
    TextField *quantity_ = nullptr, *unit_ = nullptr; // of a component
    TextField* notes_ = nullptr;
};

RowSource linkRows(ProfileSettingsState& state, const QList<ProductionLink>& links);

// The field that the problem is about, in one of the rows inside.
QWidget* linkFieldIn(const QWidget& area, const SettingsProblem& problem);
