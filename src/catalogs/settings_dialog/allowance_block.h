#pragma once

#include "catalogs/settings/profile_settings_state.h"

#include <QWidget>

struct AllowanceTexts {
    QString title, text;
    QString label; // of the field
};

// What is added to each end of a profile before it is welded or machined, with what applies while nothing is typed.
class AllowanceBlock : public QWidget {
    Q_OBJECT

public:
    AllowanceBlock(
        ProfileSettingsState& state, ProfileSetting allowance, const QString& fieldKey, const AllowanceTexts& texts);
};
