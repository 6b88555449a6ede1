#pragma once

#include <QSvgRenderer>
#include <QWidget>

// The product's name, or the whole logo with its line below, in the variant that the theme asks for.
class Logo : public QWidget {
public:
    static Logo* wordmark(int height, QWidget* parent = nullptr);
    static Logo* full(int width, QWidget* parent = nullptr); // narrower when there is less room

    QSize sizeHint() const override { return size_.toSize(); }
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    Logo(const QString& asset, QSizeF size, const QString& spoken, QWidget* parent);

    QString asset_;
    QString drawn_; // the file that the renderer holds
    QSvgRenderer renderer_;
    QSizeF size_;
};
