#include "orders/materials/additional_materials_dialog.h"

#include "api/api_client.h"
#include "order_data/order_item_requests.h"
#include "orders/materials/additional_materials_view.h"
#include "ui/pages/load_view.h"

using namespace Qt::StringLiterals;

static constexpr int leastWideWindow = 968; // narrower ones show the categories or one of them

AdditionalMaterialsDialog::AdditionalMaterialsDialog(ApiClient& api, QString orderId, QJsonObject item, bool isNarrow)
    : DialogOf({.title = u"Дополнительные материалы"_s,
        .width = 1040,
        .isTall = true,
        .mostHeight = 780,
        .closesOutside = !isNarrow}),
      api_(api), orderId_(std::move(orderId)), item_(std::move(item)),
      materials_(new AdditionalMaterialsView(QUrl(api.baseUrl()))), view_(new LoadView(materials_))
{
    setContent(view_);
    view_->setWaitingText(u"Загружаем материалы позиции…"_s);
    view_->setErrorLook({.icon = u"cloud_off"_s,
        .title = u"Не удалось загрузить материалы"_s,
        .buttonText = u"Повторить"_s,
        .buttonIcon = u"refresh"_s});
    connect(view_, &LoadView::retried, this, &AdditionalMaterialsDialog::load);
    connect(materials_, &AdditionalMaterialsView::editWanted, this, [this] { closeWith(true); });
    load();
}

Task<> AdditionalMaterialsDialog::load()
{
    view_->show(true);
    QString error;
    try {
        const QJsonObject answer = co_await fetchAdditionalMaterialsSummary(api_, orderId_, textOf(item_, u"id"));
        materials_->show(parseAdditionalMaterialsSummary(answer, item_));
    } catch (const std::exception& failure) {
        error = messageOf(failure, u"Не удалось загрузить дополнительные материалы"_s);
    }
    view_->show(false, error);
}

Task<bool> openAdditionalMaterialsDialog(QWidget& screen, ApiClient& api, QString orderId, QJsonObject item)
{
    const bool isNarrow = screen.window()->width() < leastWideWindow;
    auto* dialog = new AdditionalMaterialsDialog(api, std::move(orderId), std::move(item), isNarrow);
    const auto shape = isNarrow ? DialogShape::wholeWindow : DialogShape::centred;
    co_return (co_await openDialog(screen, dialog, shape)).value_or(false);
}
