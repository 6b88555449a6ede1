#pragma once

#include "pricing/markup_profiles_state.h"
#include "ui/dialogs/dialog.h"

class IconButton;
class KeyedRows;
class MarkupProfileRow;

// The markup profiles at the lower end of the pricing dialog.
class MarkupProfilesSection : public QWidget {
    Q_OBJECT

public:
    explicit MarkupProfilesSection(MarkupProfilesState& state, QWidget* parent = nullptr);

    void refresh(); // the dialog calls it after every change of the order's terms and of the profiles

private:
    struct Group { // shared ones, the member's own, or that of the order which the list doesn't have
        ElidedLabel* title;
        KeyedRows* rows;
    };
    void showGroup(const Group& group, const QList<QJsonObject>& profiles);
    MarkupProfileRow* makeRow(const QString& id);
    void followChoice();

    void createMarkupProfile();
    void editMarkupProfile(const QString& id);
    Task<> confirmDeleteMarkupProfile(QString id);
    template <typename Value> Task<> showForm(DialogOf<Value>* form);

    MarkupProfilesState& state_;
    IconButton* add_;
    Group unlisted_, shared_, own_;
    ElidedLabel *empty_, *error_;
    Button* retry_;
    std::optional<QString> chosen_; // when the list was last refreshed
    QPointer<Dialog> form_; // an open one tells what went wrong
    QString told_;
};
