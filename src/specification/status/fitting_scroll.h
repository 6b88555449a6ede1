#pragma once

#include <QScrollArea>

class QVBoxLayout;

// As tall as what is in it, but never more than a share of the widget around it: the rest scrolls.
class FittingScroll : public QScrollArea {
    Q_OBJECT

public:
    explicit FittingScroll(double share, QWidget* parent = nullptr);

    QVBoxLayout* content() const { return content_; }

protected:
    bool event(QEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void fit();

    double share_;
    QVBoxLayout* content_;
};
