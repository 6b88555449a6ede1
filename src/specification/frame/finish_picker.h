#pragma once

#include "construction/edits/frame_edits.h"

#include <QWidget>

class QVBoxLayout;
class SegmentedChoice;
class SwatchChips;

// One colour that the profiles can have. One that cannot be chosen says why.
struct FinishPickerValue {
    FinishChoice choice;
    QColor swatch;
    QString label;
    bool isSelectable = true;
    QString hint = {};
};
FinishPickerValue finishPickerValueFromOption(const ProfileFinishOption& option);

// Film on the profiles: first the side, then the colours that exist for it, or plain white.
class FinishPicker : public QWidget {
    Q_OBJECT

public:
    explicit FinishPicker(QWidget* parent = nullptr);

    void show(LaminationColor color, LaminationType side, const std::optional<ProfileFinish>& finish,
        const QList<ProfileFinishOption>& options);
    using QWidget::show;

signals:
    void picked(const FinishChoice& film);

private:
    void showColors();

    SegmentedChoice* sides_;
    SwatchChips* colors_;
    LaminationType side_ = LaminationType::outside; // whose colours are listed
    FinishChoice chosen_;
    QList<ProfileFinishOption> options_;
    QList<FinishPickerValue> values_;
};

// The coloured layer on the outside of a profile, or none.
class AcrylicCoatingChoice : public QWidget {
    Q_OBJECT

public:
    explicit AcrylicCoatingChoice(QWidget* parent = nullptr);

    void show(const std::optional<ProfileFinish>& finish, const QList<ProfileFinishOption>& options);
    using QWidget::show;

signals:
    void picked(const std::optional<ProfileFinishOption>& coating);

private:
    SwatchChips* chips_;
    QList<ProfileFinishOption> coatings_;
};

bool isAcrylicCoating(const ProfileFinishOption& option);
