#include "api/platform/private_file.h"

void makePrivate(const QString& /*path*/) { } // it lies in the person's profile, which the system keeps closed
