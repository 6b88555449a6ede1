#pragma once

#include "specification/status/position_status_text.h"

#include <QWidget>

class Button;
class DiagnosticCodeChips;
class ElidedLabel;
class QVBoxLayout;

// One remark that does not stop the position.
class PositionInfoMessageRow : public QWidget {
    Q_OBJECT

public:
    explicit PositionInfoMessageRow(QWidget* parent = nullptr);
    void setText(const QString& text);
    void setLines(int most); // 0: all

private:
    ElidedLabel* text_;
};

// Whether the position can be built, and what stops it. Without a status it takes no place.
class PositionStatusCard : public QWidget {
    Q_OBJECT

public:
    explicit PositionStatusCard(QWidget* parent = nullptr);

    void show(const PositionStatusText& status, bool canRetry = false);
    using QWidget::show;
    void setLow(bool isLow); // without its heading and the codes, and remarks by their beginnings

signals:
    void retryPressed();

private:
    void fitMessages();

    bool isLow_ = false;
    ElidedLabel *heading_, *line_;
    QVBoxLayout *reasons_, *messages_;
    DiagnosticCodeChips* codes_;
    Button* retry_;
};
