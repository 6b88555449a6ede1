#pragma once

#include <QWidget>

class QBoxLayout;
class SectionMenu;

struct SectionAreaOptions {
    int leastWideWidth = 760; // below it the menu stands above the content
    int menuWidth = 292;
    int gap = 16;
    bool isPartOfPage = false; // which scrolls; else each of the two scrolls by itself
    bool hasDescriptionsAbove = false; // for few sections
    bool hasDivider = false; // a hairline in the middle of the gap
    QString keyBeside = {}, keyAbove = {}; // the element keys of the menu in its two places
};

// A menu of sections beside the content of the current one, or above it where there is little room.
class SectionArea : public QWidget {
    Q_OBJECT

public:
    SectionArea(SectionMenu* menu, QWidget* content, SectionAreaOptions options = {});

protected:
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void arrange(bool isWide);

    SectionMenu* menu_;
    SectionAreaOptions options_;
    QBoxLayout* layout_;
};
