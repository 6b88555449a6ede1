#pragma once

#include "ui/theme/colors.h"

#include <QPointer>
#include <QWidget>

class FocusKeeper;
class OverlayLayer;
class ThemeController;
class WindowInput;

// The content of a window: its page, and over the page everything that floats, in a fixed order. It also gives
// everything inside the theme's colours.
class OverlayHost : public QWidget, public ColorSource {
    Q_OBJECT

public:
    enum class Place { dialogs, lists, hints, snackBar, toast }; // from below to above

    explicit OverlayHost(ThemeController& theme, QWidget* parent = nullptr);
    ~OverlayHost() override;
    static OverlayHost* of(const QWidget* widget); // nothing for a widget outside

    const UiColors& colors() const override;
    void setPage(QWidget* page); // fills the window, below everything else

    // Takes the widget over and shows it as the uppermost of its place.
    void put(Place place, QWidget* widget);

    // False while a dialog, a sheet or a menu lies over the widget.
    bool isOnTop(const QWidget* widget) const;
    // The uppermost dialog, sheet or menu that holds the keyboard.
    OverlayLayer* topLayer() const;
    // Closes the lists and menus that are open: all, or those of one opener.
    void closeLists(const QWidget* opener = nullptr);

    FocusKeeper& focusKeeper() const { return *keeper_; }
    // One step: what the page or dialog in front shows as its way back, else the dialog closes.
    void goBack();

signals:
    void topChanged();
    void resized();

protected:
    bool event(QEvent* event) override;
    bool focusNextPrevChild(bool isNext) override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void showEvent(QShowEvent* event) override;

private:
    struct Item {
        Place place;
        QPointer<QWidget> widget;
    };
    void applyTheme();
    void keepFocusOnTop(QWidget* now);

    ThemeController& theme_;
    QPointer<QWidget> page_;
    QList<Item> items_; // from below to above
    FocusKeeper* keeper_;
    WindowInput* input_;
};
