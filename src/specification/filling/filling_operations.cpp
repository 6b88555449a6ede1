#include "specification/filling/filling_operations.h"

#include "construction/edits/filling_edits.h"

using namespace Qt::StringLiterals;

static const QString fillingStep = u"Выбор заполнения"_s;

static Confirmation buildApplyFillingToAllDialog()
{
    return {.title = u"Применить ко всем проёмам?"_s,
        .text = u"В позиции есть индивидуальные заполнения отдельных областей. Новый общий выбор слева применится ко "
                "всем проёмам и сбросит индивидуальные заполнения."_s,
        .confirmText = u"Применить ко всем"_s,
        .width = 480};
}

FillingOperations::FillingOperations(EditedPosition& position, Dialogs& dialogs, QObject* parent)
    : QObject(parent), position_(position), dialogs_(dialogs)
{
}

Task<> FillingOperations::chooseFilling(std::optional<ConstructorCatalogItem> filling)
{
    if (!co_await confirmFillingForAllPanes())
        co_return;
    position_.store().edit(fillingStep,
        [&filling](Construction construction) { return applyFillingChoice(std::move(construction), filling); });
}

Task<> FillingOperations::chooseFillingMode(GlassSelectionMode mode)
{
    if (!co_await confirmFillingForAllPanes())
        co_return;
    position_.store().edit(
        fillingStep, [mode](Construction construction) { return applyFillingMode(std::move(construction), mode); });
}

void FillingOperations::renewFillings()
{
    position_.production().renewFillings();
}

void FillingOperations::chooseAreaFilling(const AreaTarget& area, const std::optional<ConstructorCatalogItem>& filling)
{
    position_.store().edit(u"заполнение области"_s, [&](Construction construction) {
        const QString key = areaKeyOf(construction, area);
        return applyAreaFilling(std::move(construction), key, filling);
    });
}

Task<bool> FillingOperations::confirmFillingForAllPanes()
{
    const Construction& construction = position_.store().construction();
    if (construction.fillingOverrides.isEmpty() || constructionPaneCount(construction) < 2)
        co_return true;
    co_return co_await dialogs_.confirm(buildApplyFillingToAllDialog());
}
