#include "specification/filling/glass_unit_filters.h"

#include "core/text.h"
#include "specification/filling/filling_groups.h"

#include <QSet>

#include <algorithm>
#include <cmath>
#include <numeric>

using namespace Qt::StringLiterals;

const QList<FillingFeatureFilter>& fillingFeatureFilters()
{
    static const QList<FillingFeatureFilter> filters{
        {u"Энергосберегающий"_s, FillingFeature::energy},
        {u"Мультифункциональный"_s, FillingFeature::multifunctional},
        {u"Триплекс"_s, FillingFeature::triplex},
        {u"Закалённое"_s, FillingFeature::tempered},
    };
    return filters;
}

std::set<int> paneThicknessesOfFormula(const ConstructorCatalogItem& filling)
{
    static const std::set<int> made{3, 4, 5, 6, 8, 10, 12};
    const QString& text = filling.formula.isEmpty() ? filling.name : filling.formula;
    const auto isDigit = [&text](qsizetype at) { return at < text.size() && text[at].isDigit(); };
    std::set<int> found;
    for (qsizetype at = 0; at < text.size(); ++at) {
        if (!isDigit(at))
            continue;
        qsizetype end = at;
        while (isDigit(end))
            ++end;
        if (end < text.size() && (text[end] == u'.' || text[end] == u',') && isDigit(end + 1))
            for (++end; isDigit(end);)
                ++end;
        const double mm = text.mid(at, end - at).replace(u',', u'.').toDouble();
        if (std::abs(mm - std::round(mm)) <= 0.001 && made.contains(int(std::min(std::round(mm), 100.0))))
            found.insert(int(std::round(mm)));
        at = end - 1;
    }
    return found;
}

QString supplierLine(const ConstructorCatalogItem& filling)
{
    QStringList parts{filling.supplierName, filling.featureTags.join(u", "_s)};
    parts.removeAll(QString());
    return parts.isEmpty() ? u"Поставщик не указан"_s : parts.join(u" · "_s);
}

GlassUnits::GlassUnits(const OfferedFillings& fillings, const QStringList& recentIds)
{
    QList<int> places(fillings.size());
    std::iota(places.begin(), places.end(), 0);
    places.removeIf([&fillings](int at) { return !fillings[at].isGlassUnit(); });
    const FillingOrder isBefore = compareFillingsForMenu(fillings, recentIds);
    std::ranges::sort(places, [&](int a, int b) {
        const int suppliers = fillings[a].supplierKey.compare(fillings[b].supplierKey);
        return suppliers ? suppliers < 0 : isBefore(a, b);
    });
    for (const int at : std::as_const(places)) {
        units_.append(fillings[at]);
        panes_.append(paneThicknessesOfFormula(fillings[at].item));
    }
}

QList<int> GlassUnits::filteredGlassUnits(const GlassUnitFilters& filters) const
{
    const QString search = searchKeyOf(filters.search.trimmed());
    QList<int> found;
    for (int unit = 0; unit < units_.size(); ++unit)
        if (fillingMatchesFilters(unit, filters, search))
            found.append(unit);
    return found;
}

bool GlassUnits::fillingMatchesFilters(int unit, const GlassUnitFilters& filters, const QString& search) const
{
    const OfferedFilling& filling = units_[unit];
    const auto hasOneOf = [](const std::set<int>& wanted, const std::set<int>& present) {
        return wanted.empty() || std::ranges::any_of(wanted, [&](int mm) { return present.contains(mm); });
    };
    return (filters.supplier.isEmpty() || filling.item.supplierName == filters.supplier)
        && (filling.features & filters.features) == filters.features && hasOneOf(filters.paneThicknesses, panes_[unit])
        && (filters.glassUnitThicknesses.empty()
            || (filling.item.thicknessMm && filters.glassUnitThicknesses.contains(*filling.item.thicknessMm)))
        && (search.isEmpty() || filling.searchKey.contains(search));
}

QStringList GlassUnits::supplierOptions() const
{
    QSet<QString> names;
    for (const OfferedFilling& unit : units_)
        names.insert(unit.item.supplierName);
    names.remove(QString());
    QStringList sorted = names.values();
    std::ranges::sort(sorted, {}, [](const QString& name) { return name.toLower(); });
    return sorted;
}

std::set<int> GlassUnits::paneThicknessOptions() const
{
    std::set<int> all;
    for (const std::set<int>& panes : panes_)
        all.insert(panes.begin(), panes.end());
    return all;
}

std::set<int> GlassUnits::glassUnitThicknessOptions() const
{
    std::set<int> all;
    for (const OfferedFilling& unit : units_)
        if (unit.item.thicknessMm.value_or(0) > 0)
            all.insert(*unit.item.thicknessMm);
    return all;
}
