#include "documents/design/document_template_card.h"

#include "ui/display/elided_label.h"
#include "ui/layouts.h"
#include "ui/theme/marks.h"
#include "ui/theme/painting.h"

#include <QPainter>

using namespace Qt::StringLiterals;

// The header of a template in blocks and bars.
class TemplateMiniature : public QWidget {
public:
    explicit TemplateMiniature(CompanyDocumentTemplate headerTemplate) : template_(headerTemplate)
    {
        constexpr int height = 94;
        setFixedHeight(height);
    }

    void setAccent(const QColor& accent)
    {
        if (std::exchange(accent_, accent) != accent)
            update();
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        constexpr int radius = 8, padding = 10;
        const UiColors& colors = colorsOf(this);
        QPainter painter(this);
        const bool isPanel = template_ == CompanyDocumentTemplate::accent;
        drawBox(painter, rect(), radius, isPanel ? accent_ : colors.page, colors.outline);
        const QRectF inside = QRectF(rect()).adjusted(padding, padding, -padding, -padding);
        if (isPanel)
            return paintPanel(painter, inside);
        const QColor logo = mixed(colors.page, colors.text, 0.28);
        const QColor line = mixed(colors.page, colors.text, 0.16);
        if (template_ == CompanyDocumentTemplate::compact)
            paintCompact(painter, inside, logo, line);
        else
            paintStandard(painter, inside, logo, line);
    }

private:
    static void bar(QPainter& painter, double left, double top, double width, double height, const QColor& color)
    {
        drawBox(painter, {left, top, width, height}, std::min(height / 2, 4.0), color);
    }

    void paintStandard(QPainter& painter, const QRectF& in, const QColor& logo, const QColor& line) const
    {
        bar(painter, in.left(), in.top(), 38, 22, logo);
        bar(painter, in.right() - 90, in.top() + 2, 90, 7, accent_);
        bar(painter, in.right() - 58, in.top() + 14, 58, 5, line);
        bar(painter, in.left(), in.bottom() - 16, in.width(), 3, accent_);
        bar(painter, in.left(), in.bottom() - 5, in.width(), 5, line);
    }

    void paintCompact(QPainter& painter, const QRectF& in, const QColor& logo, const QColor& line) const
    {
        bar(painter, in.left(), in.top(), 28, 16, logo);
        bar(painter, in.left() + 35, in.top() + 5.5, 52, 5, line);
        bar(painter, in.right() - 82, in.top() + 4.5, 82, 7, line);
        bar(painter, in.left(), in.top() + 23, in.width(), 2, accent_);
        bar(painter, in.left(), in.bottom() - 16, in.width(), 5, line);
        bar(painter, in.left(), in.bottom() - 5, in.width(), 5, line);
    }

    static void paintPanel(QPainter& painter, const QRectF& in)
    {
        const QColor white = faded(Qt::white, 0.92);
        const double middle = in.center().y();
        bar(painter, in.left(), middle - 15, 48, 30, white);
        bar(painter, in.left() + 56, middle - 7.5, 52, 5, white);
        bar(painter, in.left() + 56, middle + 2.5, 36, 5, white);
        bar(painter, in.right() - 76, middle - 4, 76, 8, white);
    }

    CompanyDocumentTemplate template_;
    QColor accent_;
};

namespace {

class TemplateMark : public QWidget {
public:
    TemplateMark() { setFixedSize(tickSize, tickSize); }
    void setChosen(bool isChosen)
    {
        isChosen_ = isChosen;
        update();
    }

protected:
    void paintEvent(QPaintEvent* /*event*/) override
    {
        QPainter painter(this);
        drawRadio(painter, rect(), isChosen_, colorsOf(this), isEnabled());
    }

private:
    bool isChosen_ = false;
};

} // namespace

DocumentTemplateCard::DocumentTemplateCard(const DocumentTemplateOption& option)
    : ChoiceCard(ChoiceMark::none), miniature_(new TemplateMiniature(parseCompanyDocumentTemplate(option.code))),
      mark_(new TemplateMark)
{
    setObjectName(u"document-design-template-"_s + option.code);
    setAccessibleName(option.name);
    QVBoxLayout* column = columnIn(this, 6);
    column->addWidget(miniature_);
    column->addSpacing(4);
    QHBoxLayout* line = addRow(column, 8);
    line->addWidget(new ElidedLabel(option.name, {.weight = Weight::bold}), 1);
    line->addWidget(mark_);
    column->addWidget(new ElidedLabel(option.description, {.size = 12, .color = &UiColors::secondaryText, .lines = 0}));
    column->addStretch(1);
}

void DocumentTemplateCard::set(bool isChosen, const QColor& accent)
{
    setChosen(isChosen);
    static_cast<TemplateMark*>(mark_)->setChosen(isChosen);
    miniature_->setAccent(accent);
}
