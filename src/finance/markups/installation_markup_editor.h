#pragma once

#include "core/task.h"

#include <QWidget>

#include <memory>
#include <optional>

class Button;
class ElidedLabel;
class FinanceScreenState;
class NumberField;
class QBoxLayout;
struct RecordChange;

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
    void showMarkup(std::optional<double> percent);
    Task<> saveInstallationMaterialsMarkup();
    bool isSaving() const;
    std::shared_ptr<RecordChange> changeOf(const QString& productionId) const;

    FinanceScreenState& state_;
    NumberField* markup_;
    Button* save_;
    ElidedLabel* hint_;
    QBoxLayout *parts_, *action_;
    QString productionId_; // whose markup the field holds
    std::optional<double> shown_; // before somebody typed
    std::shared_ptr<RecordChange> change_; // while what is typed is not saved yet
};
