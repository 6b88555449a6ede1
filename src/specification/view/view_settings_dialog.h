#pragma once

#include "specification/view/constructor_view_settings.h"
#include "ui/dialogs/dialog.h"

class ConstructorLiveSample;
class SwitchRow;

// Shows and hides the blocks of the constructor, in a list and in a small picture of it. Answers the settings, applied.
class ViewSettingsDialog : public DialogOf<ConstructorViewSettings> {
    Q_OBJECT

public:
    explicit ViewSettingsDialog(const ConstructorViewSettings& settings);

    const ConstructorViewSettings& settings() const { return settings_; }

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    QWidget* buildSwitches();
    void arrange();
    void change(const ConstructorViewSettings& settings);

    ConstructorViewSettings settings_;
    QHash<PreviewBlockKind, SwitchRow*> switches_;
    QWidget* place_;
    QWidget* list_;
    ConstructorLiveSample* sample_;
};
