#pragma once

#include "core/task.h"
#include "specification/filling/filling_section_model.h"
#include "specification/filling/recent_fillings.h"
#include "ui/overlays/popup_list.h"
#include "ui/pressable.h"

#include <QPointer>

class AllGlassUnitsDialog;
class Button;

// One thing that can be picked: a filling, or none at all.
struct FillingPickerEntry {
    QString id;
    bool noFilling = false;
};

struct FillingMenu {
    QList<PopupRow> rows;
    QList<FillingPickerEntry> entries; // one for each row; that of a heading is empty
};

// Few fillings of each group: the ones that were taken last, then the ones that are ordered most. The chosen one is
// always among them.
FillingMenu buildFillingMenuEntries(
    const FillingSectionModel& model, const QStringList& recentIds, const UiColors& colors);

// The filling that all areas share, with a menu of the usual ones and a dialog of all glass units beside it.
class FillingPicker : public QWidget {
    Q_OBJECT

public:
    explicit FillingPicker(QSettings* preferences, QWidget* parent = nullptr);

    void show(const FillingSectionModel& model);
    using QWidget::show;

signals:
    void picked(const FillingPickerEntry& entry);
    void allOpened(); // the dialog shows what comes with the next `show`, too

private:
    class Field;
    Task<> openMenu();
    Task<> openAllGlassUnitsDialog();
    void onFillingPicked(const FillingPickerEntry& entry);

    RecentFillings recent_;
    FillingSectionModel model_;
    Field* field_;
    Button* all_;
    QPointer<AllGlassUnitsDialog> dialog_;
};
