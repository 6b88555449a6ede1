#pragma once

#include "assistant/contracts/product_intent.h"

#include <QWidget>

// Which words of the member led to which parameter.

QString parameterLabel(const QString& field); // "sections[0].handle_side" is "Сторона ручки секции 1"
QString sourceExcerpt(const QString& text); // as one short line

class DraftSourceList : public QWidget {
    Q_OBJECT

public:
    explicit DraftSourceList(const QList<AiIntentSourceRef>& sources, QWidget* parent = nullptr);
};

// The list behind a heading that says whether something wants a second look.
class DraftSourcesCard : public QWidget {
    Q_OBJECT

public:
    explicit DraftSourcesCard(const QList<AiIntentSourceRef>& sources, QWidget* parent = nullptr);
};
