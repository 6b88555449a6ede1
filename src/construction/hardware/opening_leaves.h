#pragma once

#include "construction/section_node.h"

#include <initializer_list>

// How the leaves of a construction open, fixed ones left out: most hardware options ask for it.
class OpeningLeaves {
public:
    explicit OpeningLeaves(const SectionNode& root);

    bool hasAny() const { return !types_.isEmpty(); }
    bool hasKnown() const; // of which this client can tell what hardware it takes
    bool has(OpeningType type) const { return types_.contains(type); }
    bool areAll(std::initializer_list<OpeningType> types) const; // false without an opening leaf

    bool opensByTurning() const; // some leaf
    bool hasTurnTiltOrShtulp() const;

private:
    void collect(const SectionNode& node);

    QList<OpeningType> types_;
};
