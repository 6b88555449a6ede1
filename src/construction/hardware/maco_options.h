#pragma once

#include "construction/hardware/hardware_rules.h"

// The options of MACO's catalog, and for which sashes it has them.

struct MacoOptionSpec {
    QString code;
    QString title;
    QString description;
    QStringList openingTypes; // "turn", "turn_tilt"
    std::optional<int> leastKlgMm = {}; // KLG: the width of the sash inside of its rebate
    std::optional<int> mostKlgMm = {};
};
const QList<MacoOptionSpec>& macoOptionCatalog(); // as it is offered

// What an option asks of a sash.
struct OptionSash {
    QString openingCode; // "turn_tilt"
    std::optional<qint64> klgMm; // nothing: not known yet, which rules nothing out
};
QList<OptionSash> optionSashFacts(const QList<QJsonObject>& sashes);

class MacoOptionRules {
public:
    MacoOptionRules(const Construction& construction, const QList<QJsonObject>& sashes);

    bool macoOptionApplicable(const MacoOptionSpec& option) const;
    QString macoOptionReason(const MacoOptionSpec& option) const; // why it does not fit; empty when it does

private:
    QList<OptionSash> macoOptionSashes(const MacoOptionSpec& option) const;
    bool macoOptionOpeningFits(const MacoOptionSpec& option) const;
    bool macoOptionKlgFits(const MacoOptionSpec& option) const;

    QList<OptionSash> sashes_;
    OpeningLeaves leaves_;
};
