#pragma once

#include <QString>

enum class LaminationColor { none, anthracite, goldenOak, mahogany, white };
enum class LaminationType { none, outside, inside, both }; // which sides of the profiles are laminated

// A construction stores "goldenOak", the record of a position "golden_oak"; there `white` is "none".
QLatin1StringView nameOf(LaminationColor color);
LaminationColor laminationColorNamed(QStringView name);
QLatin1StringView recordCodeOf(LaminationColor color);
LaminationColor laminationColorOfRecord(QStringView code);

QLatin1StringView nameOf(LaminationType type); // the same word in constructions and records
LaminationType laminationTypeNamed(QStringView name);
