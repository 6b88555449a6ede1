#pragma once

#include "construction/edits/area_actions.h"
#include "specification/specification_state.h"
#include "ui/dialogs/dialog.h"

class LazyRows;

struct AreaFillingChoice {
    QString id; // of the filling
    bool useCommon = false; // the one that all areas share
};

struct AreaFillingOptions {
    QString area; // as people call it
    QString common; // the label of the common filling; empty for none
    std::optional<GlassSnapshot> own; // the area's own filling
    OfferedFillings offered;
};

// What fills a single area: a filling of its own, or the common one.
class AreaFillingDialog : public DialogOf<AreaFillingChoice> {
    Q_OBJECT

public:
    explicit AreaFillingDialog(const AreaFillingOptions& options);

    void showGroups(const AreaFillingOptions& options);

private:
    QWidget* makeHead(const AreaFillingOptions& options);

    LazyRows* rows_;
};

// Ends when the member has chosen or left.
Task<> chooseAreaFilling(QWidget& opener, SpecificationState& state, AreaTarget area, QString areaName);
