#pragma once

#include "catalogs/profiles/profile_systems_state.h"
#include "ui/navigation.h"
#include "ui/services.h"

class Button;
class KeyedRows;
class LoadView;
class NoteBox;
class PageBar;
class ProfileSystemRow;

// The catalog of profile systems: what the production uses, and for its developers the master catalog itself.
class ProfileSystemsPage : public Page {
    Q_OBJECT

public:
    explicit ProfileSystemsPage(const Services& services);
    void seenAgain() override { state_.readAgain(); }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void buildBar(PageBar* bar);
    QWidget* buildList();
    ProfileSystemRow* buildRow(const QString& id);
    void offerProfileSystemMenu(QWidget* row, const QString& id);
    void refresh();
    void refreshRows();
    bool mayEdit() const;
    bool isNarrow() const;
    void openSystemElements(const QJsonObject& system);
    Task<> openProfileSystemForm(QJsonObject system); // an empty one: a new system

    Services services_;
    ProfileSystemsState state_;
    Button *companion_, *edit_, *add_;
    NoteBox* noProduction_;
    QWidget* table_;
    KeyedRows *lines_, *cards_; // one of them shows, by the width
    LoadView* view_;
};
