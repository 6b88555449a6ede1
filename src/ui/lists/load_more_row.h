#pragma once

#include <QWidget>

class BusyRing;
class Button;

// The end of a list that grows: "Показать ещё", a ring, or "Повторить". Not there when everything is shown.
class LoadMoreRow : public QWidget {
    Q_OBJECT

public:
    explicit LoadMoreRow(QWidget* parent = nullptr);

    void set(bool hasMore, bool isLoading = false, bool hasFailed = false);
    Button* button() const { return button_; }

signals:
    void wanted();

private:
    BusyRing* ring_;
    Button* button_;
};
