#include "catalogs/commissioning/commissioning_dialog.h"

Task<bool> showCommissioningDialog(
    QWidget& /*opener*/, Services /*services*/, QString /*productionId*/, QJsonObject /*entry*/)
{
    co_return false;
}
