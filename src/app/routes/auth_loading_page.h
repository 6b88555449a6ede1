#pragma once

#include <QWidget>

// A ring in the middle and nothing else. While a session step runs it covers the pages, so that what was typed there
// is still there afterwards.
class AuthLoadingPage : public QWidget {
public:
    explicit AuthLoadingPage(QWidget* parent = nullptr);

protected:
    void paintEvent(QPaintEvent* event) override;
    bool focusNextPrevChild(bool) override { return true; } // Tab must not lead to what lies below
};
