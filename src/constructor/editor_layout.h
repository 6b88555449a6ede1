#pragma once

#include <QWidget>

#include <functional>

enum class EditorForm {
    tooNarrow, // asks for a larger window
    narrow, // the specification slides in over the canvas
    wide, // it stands beside the canvas
    quickEstimate, // slides in, too, and cards below the canvas open it
};
constexpr int leastWideEditor = 720;
EditorForm editorFormFor(int width, bool isQuickEstimate);

// Arranges the parts of the editor by the room that there is. They stay where they are in the tree of widgets, so that
// nothing loses its focus or its place when the window changes.
class EditorLayout : public QWidget {
    Q_OBJECT

public:
    struct Parts {
        QWidget* canvas;
        QWidget* specification; // beside the canvas
        QWidget* steps; // above the canvas of the narrow form
        QWidget* cards; // below the canvas of the quick estimate
        std::function<QWidget*()> makeDrawer; // for the specification over the canvas, when it is needed first
    };
    explicit EditorLayout(const Parts& parts, QWidget* parent = nullptr);

    EditorForm form() const { return form_; }
    void setQuickEstimate(bool isQuickEstimate);

    bool isSpecificationPanelOpen() const { return isOpen_; }
    void openSpecificationPanel();
    void closeSpecificationPanel();

signals:
    void formChanged(EditorForm form);

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void applyForm();
    void place();
    void placeDrawer();
    void slide(bool isOpen);

    Parts parts_;
    QWidget *scrim_, *line_, *notice_;
    QWidget* drawer_ = nullptr;
    EditorForm form_ = EditorForm::wide;
    bool isQuickEstimate_ = false;
    bool isOpen_ = false;
    double slid_ = 0; // 0..1 of the drawer that can be seen
    int slides_ = 0; // a newer movement ends an older one
};
