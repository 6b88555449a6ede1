#pragma once

#include "ui/lists/row_list.h"
#include "ui/lists/row_source.h"

#include <QMargins>
#include <QScrollArea>

#include <vector>

struct LazyRowsOptions {
    int mostWidth = 1120;
    QMargins padding{24, 16, 24, 24};
    int gap = 8;
    int usualHeight = 100; // of a row that was not built yet
    bool standsAtEnd = false; // as a conversation: few rows stand at the bottom, and the last one stays in sight
};

// A scrolling list of row widgets of any height, built only where the person looks. A header scrolls along with it.
class LazyRows : public QScrollArea, public RowList {
    Q_OBJECT

public:
    explicit LazyRows(LazyRowsOptions options = {}, QWidget* parent = nullptr);

    enum class Header { scrollsAway, staysInSight };
    void setHeader(QWidget* header, Header kind = Header::scrollsAway);
    void setLeastWidth(int width); // of the rows; a narrower place scrolls sideways
    void show(const RowSource& source);
    using QWidget::show;
    QWidget* row(const QString& key) const; // nothing while it is not built
    void scrollTo(const QString& key);
    void scrollToEnd();
    // To something in a row or in the header, after the next layout pass: it may just have been added.
    void glideTo(QWidget* inside);

protected:
    qsizetype rowCount() const override { return qsizetype(rows_.size()); }
    QWidget* rowInSight(qsizetype index) override;
    qsizetype rowWithFocus() const override;
    qsizetype rowsInSight() const override;
    void keyPressEvent(QKeyEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    bool eventFilter(QObject* watched, QEvent* event) override;

private:
    struct Row {
        QString key;
        QWidget* widget = nullptr;
        int height = 0;
        int top = 0;
    };
    void measure();
    void arrange();
    bool buildVisible();
    void place();
    int spareHeight() const;
    void dropDistant();
    qsizetype firstBelow(int y) const;
    int heightOf(QWidget* widget) const;
    QRect column() const;

    LazyRowsOptions options_;
    RowSource source_;
    QWidget* header_ = nullptr;
    Header headerKind_ = Header::scrollsAway;
    std::vector<Row> rows_;
    int top_ = 0; // of the first row
    int leastWidth_ = 0;
    bool isArranging_ = false;
    bool isAtEnd_ = true; // where the person left the list
};
