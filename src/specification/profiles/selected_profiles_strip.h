#pragma once

#include "construction/profiles/choice_rows.h"
#include "core/task.h"
#include "specification/constructor_colors.h"
#include "ui/controls/card.h"
#include "ui/controls/icon_button.h"

class ElidedLabel;
class PictureBox;
class SidewaysRow;

// One chosen profile with its section.
class ProfileStripCard : public Card {
    Q_OBJECT

public:
    explicit ProfileStripCard(QWidget* parent = nullptr);

    void show(const ProfileChoiceRow& row);
    using QWidget::show;
    const ProfileChoiceRow& row() const { return row_; }
    void setLow(bool isLow);

private:
    ProfileChoiceRow row_;
    ElidedLabel *title_, *subtitle_;
    PictureBox* section_;
};

// The profiles of the construction, side by side above its drawing. A press opens the gallery of that profile.
class SelectedProfilesStrip : public ConstructorSurface {
    Q_OBJECT

public:
    explicit SelectedProfilesStrip(QWidget* parent = nullptr);

    void show(const QList<ProfileChoiceRow>& rows, bool isLoading);
    using QWidget::show;
    void setLow(bool isLow); // names without their sections, in one line

signals:
    void opened(const ProfileChoiceRow& row);

private:
    class Placeholder;
    bool isLow_ = false;
    ElidedLabel* heading_;
    SidewaysRow* cards_;
    QList<ProfileStripCard*> shown_;
    QList<Placeholder*> placeholders_;
};

// The same rows as a menu, for the tools above the canvas.
class SelectedProfilesMenuButton : public IconButton {
    Q_OBJECT

public:
    explicit SelectedProfilesMenuButton(QWidget* parent = nullptr);

    void show(const QList<ProfileChoiceRow>& rows) { rows_ = rows; }
    using QWidget::show;

signals:
    void opened(const ProfileChoiceRow& row);

private:
    Task<> openMenu();

    QList<ProfileChoiceRow> rows_;
};
