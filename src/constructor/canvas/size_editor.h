#pragma once

#include <QWidget>

class NumberField;

// The field in which a size of the drawing is typed. Tab takes the size and goes on.
class InlineSizeEditor : public QWidget {
    Q_OBJECT

public:
    explicit InlineSizeEditor(QWidget* canvas);

    void open(int shownMm);
    virtual void placeAt(QPoint size, const QRect& visible) = 0; // `size` is the middle of its text
    void setError(const QString& error);

signals:
    void typed(const QString& text);
    void submitted(); // also by whoever goes on elsewhere; the canvas itself says what a press on it means
    void submittedWithTab(bool isBack);
    void cancelled();

protected:
    bool eventFilter(QObject* watched, QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;
    void paintEvent(QPaintEvent* event) override;
    void setField(NumberField* field);
    virtual bool selectsText() const { return true; }
    virtual bool hasButtons() const { return false; } // Tab leads to them

    NumberField* field_ = nullptr;
};

// Over the size itself.
class InlineSizeEditorBox : public InlineSizeEditor {
    Q_OBJECT

public:
    explicit InlineSizeEditorBox(QWidget* canvas);
    void placeAt(QPoint size, const QRect& visible) override;

protected:
    bool event(QEvent* event) override;

private:
    void place();

    QPoint size_; // the middle of its text
    QRect visible_;
};

// Along the lower edge, where there is little room.
class InlineSizeEditorBar : public InlineSizeEditor {
    Q_OBJECT

public:
    explicit InlineSizeEditorBar(QWidget* canvas);
    void placeAt(QPoint size, const QRect& visible) override;

protected:
    bool selectsText() const override { return false; }
    bool hasButtons() const override { return true; }
};
