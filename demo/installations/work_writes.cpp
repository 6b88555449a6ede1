#include "demo/installations/installation_operations.h"
#include "demo/people/people.h"

using namespace Qt::StringLiterals;

// Changes of the company's price list. Estimates have copied what they took from it, and stay as they are.

namespace {

QString problemOfWork(const QJsonObject& work)
{
    if (trimmedTextOf(work, u"name").isEmpty() || trimmedTextOf(work, u"unit").isEmpty())
        return u"Укажите наименование и единицу"_s;
    if (numberOf(work, u"default_sale_price") < 0 || numberOf(work, u"default_cost_price") < 0)
        return u"Цена не может быть отрицательной"_s;
    return {};
}

QJsonObject* workOfCompany(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject* work = withId(all.works, request.id());
    return work && textOf(*work, u"company_id") == request.member->companyId ? work : nullptr;
}

DemoReply createWork(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject work = request.json();
    if (const QString problem = problemOfWork(work); !problem.isEmpty())
        return DemoReply::failure(422, problem);
    work.insert("id"_L1, newDemoId());
    work.insert("company_id"_L1, request.member->companyId);
    all.works.append(work);
    return {.status = 201, .json = work};
}

DemoReply changeWork(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject* work = workOfCompany(all, request);
    if (!work)
        return DemoReply::failure(404, u"Позиция не найдена"_s);
    QJsonObject changed = *work;
    applyChanges(changed, request.json());
    if (const QString problem = problemOfWork(changed); !problem.isEmpty())
        return DemoReply::failure(422, problem);
    *work = changed;
    return {.json = changed};
}

DemoReply switchWorkOff(DemoInstallations& all, const DemoRequest& request)
{
    QJsonObject* work = workOfCompany(all, request);
    if (!work)
        return DemoReply::failure(404, u"Позиция не найдена"_s);
    work->insert("is_active"_L1, false);
    return {.status = 204};
}

} // namespace

void addInstallationWorkWrites(DemoService& service)
{
    using Write = DemoReply (*)(DemoInstallations&, const DemoRequest&);
    const auto onWrite = [&](const QByteArray& method, const QString& path, Write write) {
        onInstallations(
            service, method, path, InstallationRight::manage, [&service, write](const DemoRequest& request) {
                return write(service.data<DemoInstallations>(), request);
            });
    };
    onWrite("POST", u"/catalog-items"_s, createWork);
    onWrite("PATCH", u"/catalog-items/:id"_s, changeWork);
    onWrite("DELETE", u"/catalog-items/:id"_s, switchWorkOff);
}
