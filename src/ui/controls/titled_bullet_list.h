#pragma once

#include <QStringList>
#include <QWidget>

// A bold title and short texts below it, each with a dot before it. The texts can be copied.
class TitledBulletList : public QWidget {
    Q_OBJECT

public:
    TitledBulletList(const QString& title, const QStringList& texts, QWidget* parent = nullptr);
};
