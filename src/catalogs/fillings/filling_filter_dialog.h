#pragma once

#include "catalogs/fillings/filling_filter.h"
#include "ui/dialogs/dialog.h"

class DropdownField;
class SegmentedChoice;

// What the catalog of fillings shows. It offers what these fillings have, and answers the whole filter.
class FillingFilterDialog : public DialogOf<GlassCatalogFilterState> {
    Q_OBJECT

public:
    FillingFilterDialog(const QList<QJsonObject>& fillings, const GlassCatalogFilterState& filter);

private:
    void buildFeatures(const QList<QJsonObject>& fillings);
    GlassCatalogFilterState chosen() const;

    QStringList features_;
    SegmentedChoice* status_;
    DropdownField *supplier_, *type_, *thickness_, *sort_;
};
