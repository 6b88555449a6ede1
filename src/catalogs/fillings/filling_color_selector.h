#pragma once

#include "ui/controls/choice.h"

#include <QJsonObject>
#include <QWidget>

class DropdownField;

const QList<Choice>& fillingColorModes(); // by their codes

// The colour of a panel: none, white, or one of the catalog's on one or both sides.
class FillingColorSelector : public QWidget {
    Q_OBJECT

public:
    explicit FillingColorSelector(const QList<QJsonObject>& colors, QWidget* parent = nullptr);

    void set(const QString& mode, const QString& colorId);
    void setError(const QString& error); // below the colour
    const QString& mode() const { return mode_; }
    const QString& colorId() const { return colorId_; } // also one that is no longer offered

private:
    DropdownField *modes_, *colors_;
    QString mode_, colorId_;
};
