#pragma once

#include "core/task.h"
#include "ui/display/elided_label.h"

#include <optional>

// A text that people pass on: a phone number, a name, an address. It is marked like any text, a double click takes all
// of it, and Ctrl+C or the menu copies.
class CopyableLabel : public ElidedLabel {
    Q_OBJECT

public:
    explicit CopyableLabel(const TextLook& look = {}, QWidget* parent = nullptr);

protected:
    bool event(QEvent* event) override;
    void mousePressEvent(QMouseEvent* event) override;
    void mouseMoveEvent(QMouseEvent* event) override;
    void mouseDoubleClickEvent(QMouseEvent* event) override;
    void contextMenuEvent(QContextMenuEvent* event) override;
    void focusOutEvent(QFocusEvent* event) override;

private:
    void markTo(const QPointF& point);
    void markAll();
    QString chosenText() const;
    Task<> offerCopy(QPoint at, QString text);

    std::optional<qsizetype> firstLetter_; // where marking began; a double click has marked all of it
};
