#pragma once

#include <QWidget>

class ChoiceChip;
class FlowLayout;
class TextField;

// The characteristics of a glass unit: the usual ones to choose, and a field for others.
class FeatureTagChooser : public QWidget {
    Q_OBJECT

public:
    explicit FeatureTagChooser(QWidget* parent = nullptr);

    void setTags(const QStringList& tags);
    const QStringList& tags() const { return tags_; }
    void takeTyped(); // what stands in the field becomes one

protected:
    void keyPressEvent(QKeyEvent* event) override;

private:
    QWidget* buildStandardChips();
    void showCustomChips();

    QStringList tags_;
    QList<ChoiceChip*> standard_;
    TextField* typed_;
    QWidget* custom_;
    FlowLayout* customChips_;
};
