#pragma once

#include "demo/people/people.h"

// The markups that a production gives its new orders, until somebody sets the terms of the order itself.

QJsonObject startingTerms(DemoService& service, const DemoMember& member, const QString& productionId);
QJsonObject startingTermsOf(DemoService& service, const QString& productionId); // never empty

void addPricingRules(DemoService& service);
