#include "documents/print_dialog/print_requests.h"

#include "documents/pdf_requests.h"
#include "order_data/order_requests.h"

using namespace Qt::StringLiterals;

Task<QJsonObject> fetchPrintDialogState(ApiClient& api, QString orderId, QJsonObject body)
{
    co_return requiredAnswer(
        co_await api.calculate(orderPath(orderId, u"/production-specification/print-dialog-state"_s), body));
}

Task<QJsonObject> putFinancialPrintOptions(
    ApiClient& api, QString orderId, QJsonObject body, std::optional<int> revision)
{
    return api.write("PUT", orderPath(orderId, u"/financial-print-options"_s), {orderId, revision}, body);
}

Task<DownloadedFile> exportProductionSpecificationPdf(ApiClient& api, QString orderId, QJsonObject body)
{
    return fetchPdf(
        api, orderPath(orderId, u"/production-specification/export-pdf"_s), body, u"production-specification.pdf"_s);
}

Task<DownloadedFile> exportAssemblySpecificationPdf(ApiClient& api, QString orderId, QJsonObject printOptions)
{
    return fetchPdf(api, orderPath(orderId, u"/assembly-specification/export-pdf"_s),
        QJsonObject{{u"print_options"_s, printOptions}}, u"assembly-specification.pdf"_s);
}
