#pragma once

#include "construction/edits/hardware_option_rows.h"
#include "specification/hardware/option_controls.h"

class KeyedRows;
class QVBoxLayout;

// The options of the chosen hardware system: the passive sash, the place of the handle, and what can be switched.
class HardwareOptionsBlock : public SpecSectionPanel {
    Q_OBJECT

public:
    explicit HardwareOptionsBlock(QWidget* parent = nullptr);

    void show(const HardwareOptionRows& options);
    using QWidget::show;

signals:
    void passiveSashChosen(HardwareShtulpPassiveStrategy strategy);
    void handlePositionChosen(HardwareHandleMode mode);
    void switched(const HardwareOptionRow& row, bool isOn);

private:
    template <typename Value> struct Tiles {
        OptionsGroup* group = nullptr;
        QList<OptionChoiceTile*> tiles;
        QList<HardwareOptionChoice<Value>> choices;
    };
    template <typename Value>
    void build(Tiles<Value>& tiles, const QString& title, void (HardwareOptionsBlock::*chosen)(Value));
    template <typename Value>
    static void refresh(Tiles<Value>& tiles, const QList<HardwareOptionChoice<Value>>& choices);
    void showRows(KeyedRows* list, const QList<HardwareOptionRow>& rows);

    Tiles<HardwareShtulpPassiveStrategy> passiveSash_;
    Tiles<HardwareHandleMode> handlePosition_;
    OptionsGroup* switches_;
    KeyedRows *security_, *comfort_, *notes_;
    QWidget* divider_;
    OptionNote* withoutOptions_;
};
