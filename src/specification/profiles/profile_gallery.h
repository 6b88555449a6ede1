#pragma once

#include "construction/profiles/choice_rows.h"
#include "specification/specification_state.h"
#include "ui/controls/choice_card.h"
#include "ui/dialogs/dialog.h"

class PictureBox;

// The section of an element, large, under its name. Without one it says that nothing changes yet.
class ProfileReplacementPreview : public Card {
    Q_OBJECT

public:
    explicit ProfileReplacementPreview(QWidget* parent = nullptr);

    void show(const std::optional<ProfileCatalogElement>& element, const ProductionData& production);
    using QWidget::show;

private:
    ElidedLabel *title_, *name_;
    PictureBox* section_;
};

// One element that can take the place of the present one, or "none of them".
class ProfileReplacementOptionTile : public ChoiceCard {
    Q_OBJECT

public:
    ProfileReplacementOptionTile(const QString& title, const QString& text, QWidget* parent = nullptr);
};

// The elements of a system for one place in the construction: a press shows the section of one, the main button
// answers it. The sections come while the gallery is open.
class ProfileGallery : public DialogOf<ProfileCatalogElement> {
    Q_OBJECT

public:
    ProfileGallery(const ProfileChoiceRow& row, const QList<ProfileCatalogElement>& choices, bool isFillingWanted);

    void showDrawings(const ProductionData& production);

signals:
    void drawingWanted(const ProfileCatalogElement& element);

private:
    QWidget* makeList(bool isFillingWanted);
    void pick(const std::optional<ProfileCatalogElement>& element);
    void refresh();

    ProfileChoiceRow row_;
    QList<ProfileCatalogElement> choices_;
    std::optional<ProfileCatalogElement> candidate_;
    ProductionData production_;
    ElidedLabel* current_;
    ProfileReplacementPreview* preview_;
    ChoiceCard* none_ = nullptr; // "Без штапика"
    QList<ChoiceCard*> tiles_;
    Button* confirm_;
};

// Lets the member replace the profile of a row. Without anything to choose from nothing opens.
Task<> showProfileChoiceDialog(QWidget& opener, SpecificationState& state, ProfileChoiceRow row);
