#pragma once

#include "ui/dialogs/dialog.h"

#include <QJsonObject>

class IconButton;
class TextField;

// Chooses the type of a new filling, or makes one. Answers the type.
class FillingTypeDialog : public DialogOf<QJsonObject> {
    Q_OBJECT

public:
    using Create = std::function<Task<QJsonObject>(QJsonObject type)>; // gets {"name"}, answers the record

    FillingTypeDialog(QList<QJsonObject> types, Create create);

private:
    void addTypes(const QList<QJsonObject>& types);
    void addOwnType();
    Task<> createFillingTypeFromDialog();

    Create create_;
    TextField* name_;
    IconButton* add_;
};

// The built-in types first, then the company's own ones by name.
bool compareFillingTypes(const QJsonObject& left, const QJsonObject& right); // whether the left one comes first
