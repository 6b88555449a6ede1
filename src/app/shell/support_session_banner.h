#pragma once

#include "api/session_state.h"

#include <QWidget>

class Button;
class ElidedLabel;
class IconButton;
class QBoxLayout;

struct SupportSessionTexts {
    QString title;
    QString access;
    QString reason;
    QString spoken; // all of it, for screen readers
};
SupportSessionTexts supportSessionBannerTexts(const SessionState& session);

// The strip over the content while a platform operator works inside a customer's company. It says for how long and why,
// and leads out again.
class SupportSessionBanner : public QWidget {
    Q_OBJECT

public:
    explicit SupportSessionBanner(QWidget* parent = nullptr);

    void show(const SessionState& session, bool isLeaving);
    using QWidget::show;

signals:
    void exitPressed();

protected:
    void paintEvent(QPaintEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;

private:
    void arrange();

    SupportSessionTexts texts_;
    QBoxLayout* information_;
    ElidedLabel* title_;
    ElidedLabel* access_; // with the reason behind it, where there is room
    ElidedLabel* reason_;
    Button* exit_;
    IconButton* narrowExit_;
};
