#pragma once

#include <QPixmap>
#include <QWidget>

// What stood in an area until now: it fades away over what has taken its place, and then ends itself. With an empty
// picture only the background fades, so that the new content appears out of it.
class FadingPicture : public QWidget {
    Q_OBJECT

public:
    FadingPicture(QWidget* area, const QPixmap& before, int milliseconds);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    QPixmap before_;
    qreal share_ = 0;
};
