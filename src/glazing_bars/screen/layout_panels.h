#pragma once

#include "glazing_bars/screen/layout_rules.h"

#include <QWidget>

class BusyRing;
class Button;
class Card;
class DropdownField;
class ElidedLabel;
class IconView;
class KeyedRows;
class NoteBox;
class QVBoxLayout;
class SegmentedChoice;
class TemplateThumbnail;
class ThinProgress;

// Over the last controls: the member looks at a draft, and whether anybody checks it.
class PreviewStatusCard : public QWidget {
    Q_OBJECT

public:
    explicit PreviewStatusCard(QWidget* parent);

    void refresh(const GlazingBarLayoutState& state);

signals:
    void retried();

private:
    Card* card_;
    BusyRing* ring_;
    IconView* warning_;
    ElidedLabel* text_;
    Button* retry_;
    ThinProgress* progress_;
};

// The controls beside the sketch.
class LayoutControlsPanel : public QWidget {
    Q_OBJECT

public:
    static constexpr int width = 380;

    explicit LayoutControlsPanel(const GlazingBarLayoutState& state, QWidget* parent = nullptr);

    void refresh();

signals:
    void barWanted(const QString& barId);
    void templateWanted();
    void deleteWanted();
    void localGridWanted();
    void editorWanted(const QString& targetKey);
    void retried(); // the check of the draft

protected:
    void changeEvent(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void addProfileSections();
    void selectBarKind(const QString& kind);
    void selectLayoutBar(const QString& barId);
    void addTemplateSection();
    void addApplyingSection();
    void addWarnings();
    void refreshProfile();
    void refreshWarnings();
    void refreshApplying();
    void placeStatus();

    const GlazingBarLayoutState& state_;
    QVBoxLayout* column_;
    ElidedLabel *guidance_, *obstacle_; // in one place, below the button that does not work
    SegmentedChoice* kinds_;
    DropdownField* bars_;
    QStringList shownBars_; // in that list, and whether they can be chosen
    NoteBox* color_;
    QWidget* template_;
    TemplateThumbnail* thumbnail_;
    ElidedLabel *templateLabel_, *templateCounts_;
    Button* chooseTemplate_;
    ElidedLabel *selection_, *applied_, *replaced_;
    Button* delete_;
    Card* geometry_;
    Button* localGrid_;
    NoteBox* noBars_;
    Card* levels_;
    KeyedRows* mismatches_;
    PreviewStatusCard* status_;
};
