#pragma once

#include "constructor/canvas/canvas_state.h"

#include <QBasicTimer>
#include <QDeadlineTimer>
#include <QPixmap>
#include <QTimer>
#include <QWidget>

#include <functional>

struct CanvasMenuContext;
class InlineSizeEditor;
class InlineSizeEditorBar;
class InlineSizeEditorBox;

// The drawing under the member's pointer. The construction is painted into a picture that is kept until it changes;
// what is highlighted lies over it. It is as large as the drawing: put it into a `CanvasScroller`.
class ConstructorCanvas : public QWidget {
    Q_OBJECT

public:
    explicit ConstructorCanvas(EditedPosition& position, Notices& notices, QWidget* parent = nullptr);

    // Menus of the page around it. What they are about stays marked until they and their questions end.
    std::function<Task<>(int moduleIndex, QPoint at)> showModuleMenu;
    std::function<Task<>(int fromModuleIndex, int toModuleIndex, QPoint at)> showConnectorMenu;

    CanvasState& state() { return state_; }
    const CanvasView& view() const { return view_; }

    void setCompact(bool isCompact); // in a narrow editor sizes are typed below the drawing
    void fit(QSize viewport); // the room that there is

signals:
    void activeModuleChanged();
    void reached(const QRectF& place); // by the keyboard: it may be out of sight
    void areaFillingRequested(const AreaTarget& area, const QString& label);
    void moduleRequested(AdditionalProfileSide side); // joined to the one on the canvas

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseReleaseEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void timerEvent(QTimerEvent* event) override;
    void focusInEvent(QFocusEvent* event) override;

private:
    void renewView();
    void paintDrawing(QPainter& painter, qreal density);
    void paintPicture(qreal density);
    void paintKeptNeighbours(qreal density);
    void refresh(); // what the state says
    void refreshSizeEditor();
    InlineSizeEditor* sizeEditor() const;
    bool takeTypedSize(); // false: refused, then it gets the keyboard back, or another one was taken
    void typeNextSize(bool isBack);
    void followPointer();
    void flash();
    void pressFocused();
    CanvasMenuContext menuContext();
    void openMenuAt(QPoint at);
    Task<> openMenu(CanvasHit hit, QPoint at);
    Task<> showMenuOf(CanvasHit hit, QPoint at);

    EditedPosition& position_;
    Notices& notices_;
    CanvasState state_;
    CanvasView view_;
    QSize viewport_;
    QPixmap picture_;
    bool isPictureStale_ = true;
    QPixmap neighbours_; // around the module in which something is dragged
    QList<QRectF> neighbourPlaces_;
    QRegion highlighted_; // on the screen now
    InlineSizeEditorBox* sizeBox_;
    InlineSizeEditorBar* sizeBar_;
    QDeadlineTimer unseenSize_; // until then nobody has read that another size than the typed one was taken
    int shownModule_ = 0; // of an assembled position
    bool isCompact_ = false;
    bool isPickTold_ = false;
    QBasicTimer longPress_; // opens the menu of what was pressed
    QPoint pressedAt_;
    bool isMenuOpen_ = false;
    std::optional<QPoint> nextMenu_; // asked for while another one was closing
    double flashOpacity_ = 0;
};
