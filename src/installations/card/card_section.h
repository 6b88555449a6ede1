#pragma once

#include <QWidget>

class QVBoxLayout;
class SectionHeading;

// One section of the installation card: its heading, and below it what belongs there.
class CardSection : public QWidget {
    Q_OBJECT

public:
    CardSection(const QString& icon, const QString& title, const QString& subtitle);

protected:
    SectionHeading* heading() const { return heading_; } // takes buttons at its end
    QVBoxLayout* body() const { return body_; }

private:
    SectionHeading* heading_;
    QVBoxLayout* body_;
};
