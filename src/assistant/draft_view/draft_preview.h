#pragma once

#include "assistant/contracts/product_draft.h"
#include "construction/construction.h"
#include "construction/geometry/drawing_metrics.h"

#include <QPixmap>
#include <QWidget>

struct UiColors;

// The window of a draft as the service has understood it, or why it cannot be drawn.
class DraftPreview : public QWidget {
    Q_OBJECT

public:
    explicit DraftPreview(const AiProductDraft& draft, QWidget* parent = nullptr);

    static constexpr int besideWidth = 270; // beside a text it is narrower than over it, and lower
    bool hasHeightForWidth() const override { return true; }
    int heightForWidth(int width) const override;

protected:
    bool event(QEvent* event) override;
    void resizeEvent(QResizeEvent* event) override;
    void paintEvent(QPaintEvent* event) override;

private:
    void read(const AiProductDraft& draft);
    void showWords(const QString& key, const QString& text, QColor UiColors::*color);
    QPixmap drawnPicture() const;

    std::optional<Construction> construction_;
    ProfileDrawingMetrics metrics_;
    bool hasGlass_;
    bool isMissing_; // there is nothing to draw yet
    QWidget* words_ = nullptr; // in place of the drawing
    QPixmap picture_; // kept until the size or the theme changes
};
