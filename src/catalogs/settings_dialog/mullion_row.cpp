#include "catalogs/settings_dialog/mullion_row.h"

#include "catalogs/settings/link_assignments.h"
#include "catalogs/settings_dialog/link_row.h"
#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/lists/keyed_rows.h"

using namespace Qt::StringLiterals;

MullionRow::MullionRow(ProfileSettingsState& state, const QString& elementId)
    : ElementRow(state, elementId), panel_(new Card({.isTinted = true})),
      components_(new KeyedRows({.gap = 25, .hasDividers = true}))
{
    column()->addWidget(panel_);
    QVBoxLayout* parts = columnIn(panel_, 16);
    QVBoxLayout* heading = addColumn(parts, 2);
    heading->addWidget(new ElidedLabel(u"Комплектующие этого импоста"_s, {.weight = Weight::medium}));
    heading->addWidget(noteLabel(u"Для каждого варианта соединения включите доступный артикул. Варианты одного "
                                 "назначения конкурируют только внутри этого импоста."_s));
    parts->addWidget(components_);
}

void MullionRow::refresh(const ProductionElement& mullion)
{
    ElementRow::refresh(mullion);
    const QList<ProductionLink> components = componentsOfMullion(state().settings(), mullion.id);
    components_->show(linkRows(state(), components));
    panel_->setVisible(!components.isEmpty());
}
