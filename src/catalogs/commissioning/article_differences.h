#pragma once

#include "catalogs/commissioning/commissioning.h"

#include <QWidget>

class KeyedRows;

// How the articles of a slot differ, a card each. Where there is a choice, a press makes it.
class ArticleDifferences : public QWidget {
    Q_OBJECT

public:
    explicit ArticleDifferences(QWidget* parent = nullptr);

    void refresh(const OnboardingRow& row); // hides itself when they do not

signals:
    void chosen(const QString& article);

private:
    KeyedRows* cards_;
};
