#pragma once

#include "demo/demo_service.h"

// The fields of an uploaded form by their names, files among them.
QHash<QByteArray, QByteArray> formOf(const DemoRequest& request);
