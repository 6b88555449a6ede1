#pragma once

#include <QMargins>
#include <QScrollArea>

class QVBoxLayout;

struct ScrollPageOptions {
    int mostWidth = 1120; // wider pages keep their content in the middle
    QMargins padding{24, 16, 24, 24};
    int gap = 16;
};

// A page that scrolls up and down. Put its rows into `content()`.
class ScrollPage : public QScrollArea {
    Q_OBJECT

public:
    explicit ScrollPage(ScrollPageOptions options = {}, QWidget* parent = nullptr);

    QVBoxLayout* content() const { return content_; }

private:
    QVBoxLayout* content_;
};

// Scrolls the page that it stands in, no further than needed, once the layout has settled.
void bringIntoSight(QWidget* child);
