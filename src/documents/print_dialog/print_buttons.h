#pragma once

#include <QWidget>

class Button;
class PrintOptionsDialogController;
class QGridLayout;

// What can be done with the document. In a narrow window the names are short and stand in three rows.
class PrintButtons : public QWidget {
    Q_OBJECT

public:
    explicit PrintButtons(QWidget* parent = nullptr);

    void refresh(const PrintOptionsDialogController& controller, bool isClosing);
    Button* closeButton() const { return close_; }
    Button* previewButton() const { return preview_; }
    Button* printButton() const { return print_; }
    Button* issueButton() const { return issue_; }
    Button* saveButton() const { return save_; }

private:
    bool isNarrow() const;
    void arrange(bool isNarrow, bool hasIssue);

    QGridLayout* grid_;
    Button *close_, *preview_, *print_, *issue_, *save_;
    int arrangement_ = -1;
};
