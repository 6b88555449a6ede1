#pragma once

#include "construction/section_node.h"

#include <initializer_list>

// How the leaves of a construction open, fixed ones left out: most hardware options ask for it.
class OpeningLeaves {
public:
    explicit OpeningLeaves(const SectionNode& root);

    bool hasAny() const { return !types_.isEmpty(); }
    bool has(OpeningType type) const { return types_.contains(type); }
    bool hasAnyOf(std::initializer_list<OpeningType> types) const;
    bool areAll(std::initializer_list<OpeningType> types) const; // false without an opening leaf

    bool opensByTurning() const { return hasAnyOf({OpeningType::turn, OpeningType::turnTilt, OpeningType::shtulp}); }
    bool hasTurnTiltOrShtulp() const { return hasAnyOf({OpeningType::turnTilt, OpeningType::shtulp}); }

private:
    void collect(const SectionNode& node);

    QList<OpeningType> types_;
};
