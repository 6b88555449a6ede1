#pragma once

#include "ui/pressable.h"

class ChoiceChip;
class ElidedLabel;
class IconView;
class ProfileSystemBrandBadge;
class QHBoxLayout;
class QJsonObject;
class StatusChip;
class SwitchRow;

// The captions above the lines of the table.
class ProfileSystemsHeader : public QWidget {
public:
    ProfileSystemsHeader();
};

// A profile system in its catalog: a line of the table or, where there is little room, a card. A click chooses it, a
// double click or Enter opens its profiles.
class ProfileSystemRow : public Pressable {
    Q_OBJECT

public:
    struct Rights {
        bool mayEdit = false; // in the master catalog
        bool maySwitch = false; // for the production
    };

    ProfileSystemRow(const QString& id, bool isCard);

    void refresh(const QJsonObject& system, Rights rights, bool isChosen, bool isBusy);

signals:
    void profilesWanted();
    void editWanted();
    void enabledWanted(bool isEnabled);
    void defaultWanted(bool isDefault);

protected:
    void keyPressEvent(QKeyEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void buildLine();
    void buildCard();
    void showNames(const QJsonObject& system);
    void showChips(const QJsonObject& system);

    bool isCard_, isChosen_ = false, isActive_ = true;
    ProfileSystemBrandBadge* logo_;
    IconView* inactiveMark_;
    ElidedLabel *brand_, *series_;
    SwitchRow* use_;
    ChoiceChip* default_;
    StatusChip *type_, *inactive_, *grooveAxis_, *seal_;
    QAbstractButton *edit_, *profiles_;
};
