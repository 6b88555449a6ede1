#include "orders/page/responsible_manager_picker.h"

#include "api/company_records.h"
#include "core/json.h"
#include "ui/dialogs/questions.h"

#include <algorithm>

using namespace Qt::StringLiterals;

Task<std::optional<QString>> showResponsibleManagerPicker(
    QWidget& screen, QList<QJsonObject> managers, QString currentId)
{
    const auto nameOf = [](const QJsonObject& manager) { return textOf(manager, u"display_name"); };
    std::ranges::sort(managers, {}, nameOf);
    QList<PopupRow> rows;
    for (const QJsonObject& manager : std::as_const(managers)) {
        const auto role = parseCompanyRole(manager.value(u"role"));
        const bool isCurrent = !currentId.isEmpty() && textOf(manager, u"id") == currentId;
        rows.append({.text = nameOf(manager).isEmpty() ? u"Без имени"_s : nameOf(manager),
            .detail = labelOf(role.value_or(CompanyMembershipRole::manager)),
            .isCurrent = isCurrent,
            .isEnabled = !isCurrent});
    }
    const auto index = co_await choiceDialog(screen,
        {.title = u"Ответственный менеджер"_s,
            .text = rows.isEmpty() ? u"Нет активных менеджеров для назначения"_s : QString(),
            .rows = rows});
    if (!index)
        co_return std::nullopt;
    co_return textOf(managers[*index], u"id");
}
