#pragma once

#include "catalogs/profiles/element_description.h"
#include "ui/controls/card.h"

class ElementDrawing;
class ElidedLabel;
class IconButton;
class NoteBox;
class QBoxLayout;
class StatusChip;
class SwitchRow;

// One element of a profile system: what it is, what goes with it, its section, and for those who look after the master
// catalog two switches. In a narrow place the drawing stands above the facts.
class ElementCard : public Card {
    Q_OBJECT

public:
    struct Writes {
        bool mayManage = false; // the master catalog
        bool isActivityPending = false;
        bool isProductionPending = false;
    };

    explicit ElementCard(const ProfileCatalogElement& element); // shows nothing of it yet

    void refresh(const ProfileCatalogElement& element, const QList<ProfileElementLink>& links, Writes writes);

signals:
    void activityToggled();
    void participationWanted(bool isWanted);
    void drawingWanted();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void buildHeader(QBoxLayout* column);
    void buildBody(QBoxLayout* column);
    void showDescription(const ElementDescription& description);
    void showWrites(Writes writes);
    void setStacked(bool isStacked);

    bool isReinforcement_;
    std::optional<ElementDescription> shown_;
    QWidget *names_, *information_; // made anew when they change
    ElidedLabel* notes_;
    StatusChip* status_;
    IconButton* activity_;
    NoteBox* disabled_;
    QBoxLayout *parts_, *facts_;
    QWidget* drawingSide_;
    SwitchRow* production_;
    ElementDrawing* drawing_;
    QWidget* veil_; // over a disabled element
};
