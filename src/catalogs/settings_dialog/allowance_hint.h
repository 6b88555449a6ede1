#pragma once

#include "catalogs/settings/profile_settings.h"

// What applies while the field of an allowance is empty.
QString allowanceHint(const ProfileSettings& settings, ProfileSetting allowance);
