#include "construction/settled_construction.h"

Construction settledConstruction(Construction construction, const SettlingFacts& /*facts*/)
{
    return construction;
}
