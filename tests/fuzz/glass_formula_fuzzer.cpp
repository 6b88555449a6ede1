#include "construction/filling/glass_formula.h"

// Formulas are typed by hand and come from price lists: any text must be read, quickly and within bounds.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size)
{
    const QString text = QString::fromUtf8(reinterpret_cast<const char*>(data), qsizetype(size));
    for (int thickness : parseGlassFormula(text))
        if (thickness < 1 || thickness > 1000)
            __builtin_trap();
    if (glassUnitDescription(text, glassCharacteristics(text, {})).isEmpty())
        __builtin_trap();
    return 0;
}
