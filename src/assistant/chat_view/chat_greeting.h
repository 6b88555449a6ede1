#pragma once

#include <QWidget>

// What an empty conversation shows: what the assistant is for, and four ways to begin.
class ChatGreeting : public QWidget {
    Q_OBJECT

public:
    explicit ChatGreeting(QWidget* parent = nullptr);

signals:
    void said(const QString& text);
    void newProductWanted();

protected:
    void showEvent(QShowEvent* event) override;

private:
    bool hasAppeared_ = false;
};
