#pragma once

#include "documents/design/document_design.h"
#include "ui/controls/choice_card.h"

class TemplateMiniature;

// One of the headers to choose from, with a small sketch of it.
class DocumentTemplateCard : public ChoiceCard {
    Q_OBJECT

public:
    explicit DocumentTemplateCard(const DocumentTemplateOption& option);

    void set(bool isChosen, const QColor& accent);

private:
    TemplateMiniature* miniature_;
    QWidget* mark_;
};
