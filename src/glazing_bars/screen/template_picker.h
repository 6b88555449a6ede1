#pragma once

#include "glazing_bars/layout_plan.h"
#include "ui/dialogs/dialog.h"

class ElidedLabel;
class TemplateOption;

// A small window with the bars of a template.
class TemplateThumbnail : public QWidget {
    Q_OBJECT

public:
    explicit TemplateThumbnail(QSize size, QWidget* parent = nullptr);

    void set(const GlazingBarLayoutTemplate& layout, bool isHighlighted = false);

protected:
    void paintEvent(QPaintEvent* event) override;

private:
    GlazingBarLayoutTemplate layout_;
    bool isHighlighted_ = false;
};

// How many bars the panes get. Answers the template's key.
class GlazingBarTemplatePicker : public DialogOf<QString> {
    Q_OBJECT

public:
    explicit GlazingBarTemplatePicker(const QString& currentKey);

private:
    QWidget* head();
    QWidget* grid();
    void select(const QString& key);

    QString selectedKey_;
    QList<TemplateOption*> options_;
    ElidedLabel* selection_;
    Button* confirm_;
};

Task<std::optional<QString>> showGlazingBarTemplatePicker(QWidget& screen, QString currentKey);
