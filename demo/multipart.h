#pragma once

#include "demo/demo_service.h"

// The fields of an uploaded form by their names, files among them: "file", and what it is called as "file.name".
QHash<QByteArray, QByteArray> formOf(const DemoRequest& request);
