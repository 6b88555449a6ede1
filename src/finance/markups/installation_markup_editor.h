#pragma once

#include "core/task.h"

#include <QWidget>

class Button;
class ElidedLabel;
class FinanceScreenState;
class NumberField;
class QBoxLayout;

// The one markup on all installation materials of a production. What somebody types here stays until it is saved or
// another production is chosen, whatever the server answers meanwhile.
class InstallationMarkupEditor : public QWidget {
    Q_OBJECT

public:
    explicit InstallationMarkupEditor(FinanceScreenState& state);

protected:
    void resizeEvent(QResizeEvent* event) override;

private:
    void refresh();
    Task<> saveInstallationMaterialsMarkup();
    bool isSaving() const;

    FinanceScreenState& state_;
    NumberField* markup_;
    Button* save_;
    ElidedLabel* hint_;
    QBoxLayout *parts_, *action_;
    QString productionId_; // whose markup the field holds
};
