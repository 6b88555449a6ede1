#pragma once

#include "catalogs/settings/profile_settings.h"

// What applies while the field of an allowance is empty, as the server told when the dialog was opened.
QString allowanceHint(const ProfileSettings& settings, ProfileSetting allowance);
