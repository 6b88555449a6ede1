#pragma once

#include "core/task.h"
#include "ui/controls/choice.h"
#include "ui/pressable.h"

#include <QList>

enum class PickerLook {
    boxed,
    compact, // bold text without a box, for dense panels
    bare // inside a box that somebody else paints
};

struct DropdownPickerOptions {
    QString placeholder = {}; // while none of the choices is the current one
    QString label = {}; // what stands beside it; it is read aloud before the value
    PickerLook look = PickerLook::boxed;
};

// Shows the chosen value and opens a floating list of all of them. The wheel never changes it.
class DropdownPicker : public Pressable {
    Q_OBJECT

public:
    explicit DropdownPicker(DropdownPickerOptions options = {}, QWidget* parent = nullptr);

    void setChoices(const QList<Choice>& choices);
    void setCurrent(const QString& key);
    void setPlaceholder(const QString& text);
    QString current() const { return current_; }
    void setReadOnly(bool isReadOnly);
    void setListPlace(QWidget* box) { box_ = box; } // the list opens under it and is as wide

    bool pickerHasChoices() const { return isEnabled() && !isReadOnly_ && !choices_.isEmpty(); }
    void togglePickerList();
    Task<> openPickerList();
    void closePickerOverlay();

    QSize sizeHint() const override;
    QSize minimumSizeHint() const override;

signals:
    void chosen(const QString& key); // by a person, also the current one again; the list has gone by then
    void openChanged(bool isOpen);

protected:
    bool event(QEvent* event) override;
    void changeEvent(QEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    const Choice* shownChoice() const;
    void showCurrent();
    void drawContent(QPainter& painter, QRectF place) const;

    DropdownPickerOptions options_;
    QList<Choice> choices_;
    QString current_;
    QPointer<QWidget> box_;
    bool isOpen_ = false;
    bool isReadOnly_ = false;
};
