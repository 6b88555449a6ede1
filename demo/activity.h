#pragma once

#include "demo/demo_service.h"

struct DemoActivity {
    QList<QJsonObject> events; // "company_id" says whose they are; orders and installations keep their own
};

// Writes into the journal of a company who changed somebody's access there.
void noteAccess(DemoService& service, const DemoMember& actor, const QString& companyId, const QString& action,
    const QString& summary);
void addActivityOperations(DemoService& service);
