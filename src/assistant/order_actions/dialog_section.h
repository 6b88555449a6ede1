#pragma once

#include <QWidget>

class ElidedLabel;

// One part of what the dialogs about an order ask the member to read: "Изделие" and its lines.
class AiDialogSection : public QWidget {
    Q_OBJECT

public:
    explicit AiDialogSection(const QString& title);

    void setLines(const QStringList& lines); // without any it is not there

private:
    ElidedLabel* lines_;
};
