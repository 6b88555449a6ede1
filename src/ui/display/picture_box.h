#pragma once

#include "ui/display/spinner.h"

#include <QWidget>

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
// there is none. It takes the size that its layout gives it.
class PictureBox : public QWidget {
    Q_OBJECT

public:
    explicit PictureBox(PictureBoxOptions options = {}, QWidget* parent = nullptr);

    void set(const PictureBoxContent& content);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    void drawWords(QPainter& painter) const;

    PictureBoxOptions options_;
    PictureBoxContent content_;
    QByteArray bytes_;
    QString key_;
    Spinner spinner_;
};
