#include "benchmarks/figures.h"

#include "demo/demo_service.h"
#include "finance/finance_screen_state.h"
#include "finance/price_import/price_import_steps.h"
#include "finance/prices/purchase_price_section.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"
#include "tests/support/wait_for.h"

#include <QCoreApplication>
#include <QJsonDocument>

using namespace Qt::StringLiterals;

constexpr int largeCatalog = 5000;
constexpr double longestShow = 30, longestChange = 8; // ms; a catalog is shown again after each saved price

// The sample prices of one tab, repeated and in disorder, as the server would send them.
struct LargePriceList {
    explicit LargePriceList(FinancePriceTab tab, FinanceHardwareScope scope = FinanceHardwareScope::window)
    {
        finished(finance.loadFinanceScreen());
        finance.selectFinanceHardwareScope(scope);
        finance.selectFinancePriceTab(tab);
        waitFor([&] { return !finance.isLoadingCoverage(); });
        QJsonObject coverage = finance.prices().coverage();
        const QString list = finance.prices().table()->lists.first();
        const QJsonArray samples = coverage.value(list).toArray();
        QJsonArray rows;
        for (int i = 0; i < largeCatalog; ++i)
            rows.append(samples[i * 7919 % samples.size()]);
        coverage.insert(list, rows);
        answer = QJsonDocument(coverage).toJson(QJsonDocument::Compact);
        window.setPage(new PurchasePriceSection(finance));
        window.resize(1280, 1600); // down to the rows of a supplier's list
        window.show();
        show();
        QCoreApplication::processEvents(); // only a window that the screen has taken is painted
    }
    void show()
    {
        finance.prices().setCoverage(QJsonDocument::fromJson(answer).object());
        paint();
    }
    void paint()
    {
        QCoreApplication::sendPostedEvents();
        window.repaint();
    }

    DemoService service;
    SignedInClient api{service, u"owner@rivton.test"_s};
    AnsweredDialogs notices;
    FinanceScreenState finance{api, notices};
    TestTheme theme;
    OverlayHost window{theme.theme};
    QByteArray answer;
};

static void showAnswer(benchmark::State& state, FinancePriceTab tab)
{
    LargePriceList prices(tab);
    setLimit(state, longestShow);
    for (auto _ : state)
        prices.show();
}
BENCHMARK_CAPTURE(showAnswer, profiles, FinancePriceTab::profiles);
BENCHMARK_CAPTURE(showAnswer, fillings, FinancePriceTab::glass);
BENCHMARK_CAPTURE(showAnswer, hardware, FinancePriceTab::hardware);
BENCHMARK_CAPTURE(showAnswer, materials, FinancePriceTab::installationMaterials);

static void filterFillingsBySupplier(benchmark::State& state)
{
    LargePriceList prices(FinancePriceTab::glass);
    const QString supplier = prices.finance.prices().rows().constFirst().supplier.toLower();
    setLimit(state, longestChange);
    for (auto _ : state) {
        const bool isFiltered = prices.finance.choice().glassSupplier != allGlassSuppliers;
        prices.finance.selectGlassSupplierFilter(isFiltered ? allGlassSuppliers : supplier);
        prices.paint();
    }
}
BENCHMARK(filterFillingsBySupplier);

static void filterHardwareWithoutPrice(benchmark::State& state)
{
    LargePriceList prices(FinancePriceTab::hardware, FinanceHardwareScope::door);
    setLimit(state, longestChange);
    for (auto _ : state) {
        const bool isFiltered = prices.finance.choice().hardwareCoverage == HardwarePriceCoverageMode::missing;
        prices.finance.selectHardwareCoverageMode(
            isFiltered ? HardwarePriceCoverageMode::all : HardwarePriceCoverageMode::missing);
        prices.paint();
    }
}
BENCHMARK(filterHardwareWithoutPrice);

// Beside a catalog as large as the price list.
static void tickRowOfPriceList(benchmark::State& state)
{
    LargePriceList prices(FinancePriceTab::profiles);
    QJsonArray rows;
    QStringList ids;
    for (int i = 0; i < largeCatalog; ++i) {
        ids.append(u"row-%1"_s.arg(i));
        rows.append(QJsonObject{{u"id"_s, ids.last()}, {u"row_number"_s, i}, {u"status"_s, u"matched"_s},
            {u"raw_article"_s, u"F-%1"_s.arg(i)}, {u"element_name"_s, u"Рама"_s}, {u"price_per_meter"_s, i}});
    }
    prices.finance.priceImport().change([&](PriceImportDraft& draft) {
        draft.preview = QJsonObject{{u"rows"_s, rows}};
        draft.selectedRowIds = ids;
    });
    prices.paint();
    setLimit(state, longestChange);
    bool isTicked = true;
    for (auto _ : state) {
        isTicked = !isTicked;
        togglePreviewRowSelection(prices.finance.priceImport(), ids.constFirst(), isTicked);
        prices.paint();
    }
}
BENCHMARK(tickRowOfPriceList);
