#pragma once

#include <QWidget>

class ElidedLabel;

// A pictogram and a text that takes as many lines as it needs.
class DetailLine : public QWidget {
    Q_OBJECT

public:
    explicit DetailLine(const QString& icon, const QString& text = {}, QWidget* parent = nullptr);
    void setText(const QString& text);

private:
    ElidedLabel* text_;
};

// Its small form for cards: one muted line.
class CardInfoRow : public QWidget {
    Q_OBJECT

public:
    explicit CardInfoRow(const QString& icon, const QString& text = {}, QWidget* parent = nullptr);
    void setText(const QString& text);

private:
    ElidedLabel* text_;
};
