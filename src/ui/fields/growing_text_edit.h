#pragma once

#include <QPlainTextEdit>

// Several lines of plain text; it asks for the height that its text needs, between two bounds, and scrolls beyond.
class GrowingTextEdit : public QPlainTextEdit {
    Q_OBJECT

public:
    GrowingTextEdit(int leastLines, int mostLines, int limit, QWidget* parent = nullptr); // limit 0: any length

    int wantedHeight() const;
    void setMostLines(int lines);
    void setHintText(const QString& text); // all of it can be read

signals:
    void heightWanted(int height);

protected:
    void resizeEvent(QResizeEvent* event) override;
    void insertFromMimeData(const QMimeData* source) override;

private:
    int typedLines() const;
    int hintLines() const;
    void tellHeight();
    void cutToLimit();

    int leastLines_, mostLines_, limit_;
    int toldHeight_ = 0;
};
