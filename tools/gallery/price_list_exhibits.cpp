#include "demo/catalogs/price_lists.h"
#include "price_lists/price_list_panel.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"
#include "ui/pages/scroll_page.h"

#include <QAbstractButton>
#include <QCoreApplication>
#include <QVBoxLayout>

using namespace Qt::StringLiterals;

namespace {

SampleMember& priceListMember()
{
    static SampleMember member;
    return member;
}

enum class Shown { nothing, uploaded, checked, confirmed, replaced };

Task<> bringTo(WorkingAssortment& assortment, PickedFile file, Shown state)
{
    if (state == Shown::nothing)
        co_return;
    co_await assortment.upload(file);
    if (state == Shown::uploaded)
        co_return;
    co_await assortment.check();
    if (state == Shown::checked)
        co_return;
    co_await assortment.confirm(true);
    if (state == Shown::replaced)
        co_await bringTo(assortment, file, Shown::checked);
}

QWidget* priceListPanel(PriceListKind kind, Shown state, const QString& reason = {})
{
    const bool isOfProfiles = kind == PriceListKind::profiles;
    DemoCatalogs& catalogs = priceListMember().service.data<DemoCatalogs>();
    const DemoPriceList file = demoPriceLists(catalogs)[isOfProfiles ? 0 : 1];
    catalogs.assortments.clear();
    auto* page = new ScrollPage;
    auto* panel = new PriceListPanel(priceListMember(), kind);
    page->content()->addWidget(panel);
    page->content()->addStretch(1);
    panel->setTarget({kind, demoMainProduction, isOfProfiles ? u"system-70"_s : u"hardware-roto-nx-pvc-v1"_s}, reason);
    const Task<> way = bringTo(*panel->findChild<WorkingAssortment*>(), {file.bytes, file.fileName}, state);
    while (!way.isReady())
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    return page;
}

void pressConfirm(QWidget& page)
{
    for (auto* button : page.findChildren<QAbstractButton*>())
        if (button->objectName().endsWith("-price-list-confirm"_L1))
            button->click();
}

const Exhibit profileNothing(
    u"price-list-profiles-1-nothing"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::nothing); });
const Exhibit profileUploaded(
    u"price-list-profiles-2-uploaded"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::uploaded); });
const Exhibit profileChecked(
    u"price-list-profiles-3-checked"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::checked); });
const Exhibit profileQuestion(
    u"price-list-profiles-4-question"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::checked); },
    pressConfirm);
const Exhibit profileConfirmed(
    u"price-list-profiles-5-confirmed"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::confirmed); });
const Exhibit profileReplaced(
    u"price-list-profiles-6-replaced"_s, [] { return priceListPanel(PriceListKind::profiles, Shown::replaced); });
const Exhibit hardwareChecked(
    u"price-list-hardware-checked"_s, [] { return priceListPanel(PriceListKind::hardware, Shown::checked); });
const Exhibit hardwareQuestion(
    u"price-list-hardware-question"_s, [] { return priceListPanel(PriceListKind::hardware, Shown::checked); },
    pressConfirm);
const Exhibit hardwareUnavailable(u"price-list-hardware-unavailable"_s, [] {
    return priceListPanel(PriceListKind::hardware, Shown::nothing,
        u"Для MACO MULTI-MATIC заводские настройки пока не сверяются сервером с подтверждённым ассортиментом. До этой "
        "связи прайс нельзя безопасно использовать как ограничение."_s);
});
const Exhibit failedPriceList(u"price-list-failed"_s, [] {
    priceListMember().service.answer("GET", u"/api/finance/hardware-price-list-attachment"_s, 503,
        QJsonObject{{u"detail"_s, u"Сервер обновляется, попробуйте через минуту"_s}});
    return priceListPanel(PriceListKind::hardware, Shown::nothing);
});

} // namespace
