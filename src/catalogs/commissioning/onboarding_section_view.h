/*
 * Displays one section's heading, note and rows, and reports each decision together with the key
 * of its row.
 */
#pragma once

#include "catalogs/commissioning/commissioning.h"

#include <QWidget>

class ElidedLabel;
class KeyedRows;

// The decisions of one section.
class OnboardingSectionView : public QWidget {
    Q_OBJECT

public:
    explicit OnboardingSectionView(QWidget* parent = nullptr);

    void refresh(const OnboardingSection& section);

signals:
    void decided(const QString& rowKey, const QString& value);

private:
    ElidedLabel *heading_, *note_;
    KeyedRows* lines_;
};
