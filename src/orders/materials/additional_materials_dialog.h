#pragma once

#include "orders/materials/additional_materials.h"
#include "ui/dialogs/dialog.h"

#include <QNetworkAccessManager>

class AdditionalMaterialsView;
class ApiClient;
class LoadView;

// The additional materials of one position, to be read. It answers true when the member wants to change them, which
// happens in the position editor.
class AdditionalMaterialsDialog : public DialogOf<bool> {
    Q_OBJECT

public:
    AdditionalMaterialsDialog(ApiClient& api, QString orderId, QJsonObject item, bool isNarrow);

private:
    Task<> load();

    ApiClient& api_;
    QString orderId_;
    QJsonObject item_;
    AdditionalMaterialsView* materials_;
    LoadView* view_;
};

Task<bool> openAdditionalMaterialsDialog(QWidget& screen, ApiClient& api, QString orderId, QJsonObject item);
