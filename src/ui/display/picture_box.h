#pragma once

#include "core/task.h"
#include "ui/controls/card.h"
#include "ui/display/spinner.h"

struct PictureBoxContent {
    QString picture = {}; // a data URL; what cannot be drawn counts as missing
    bool isLoading = false;
    QString icon = {}; // with these words in place of a picture
    QString title = {};
    QString text = {};

    bool operator==(const PictureBoxContent&) const = default;
};

struct PictureBoxOptions {
    int radius = 10;
    int padding = 6; // around the picture
    int iconSize = 18;
    int textSize = 11;
};

// A framed place for a technical drawing: the drawing on a light sheet in every theme, a ring while it loads, or why
// there is none. It takes the size that its layout gives it. The drawing is made on another thread; the last one is
// stretched until then.
class PictureBox : public Card {
    Q_OBJECT

public:
    explicit PictureBox(PictureBoxOptions options = {}, QWidget* parent = nullptr);

    void set(const PictureBoxContent& content);
    bool hasPicture() const { return !bytes_.isEmpty(); }

signals:
    void unreadable(); // what was taken for a picture is none

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Task<> decode(QSize room);
    void drawPicture(QPainter& painter, QSize room) const;
    void drawWords(QPainter& painter) const;

    PictureBoxOptions options_;
    PictureBoxContent content_;
    QByteArray bytes_;
    QString key_;
    QPixmap picture_;
    QSize pixels_; // of the room that the picture was made for
    bool isDecoding_ = false;
    Spinner spinner_;
};
