#pragma once

#include "demo/demo_service.h"

struct DemoActivity {
    QList<QJsonObject> events; // the newest first; "company_id" says whose they are
};

void addActivityOperations(DemoService& service);
