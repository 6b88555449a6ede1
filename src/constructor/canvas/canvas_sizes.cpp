#include "construction/edits/divisions.h"
#include "construction/edits/size_edits.h"
#include "constructor/canvas/canvas_state.h"
#include "constructor/canvas/canvas_targets.h"
#include "core/json.h"
#include "core/text.h"

#include <cmath>

using namespace Qt::StringLiterals;

// The number that stands there already.
static int shownMm(const Construction& construction, const Dimension& size)
{
    const auto kind = overallSizeOf(size);
    if (!kind)
        return size.valueMm;
    const double mm = sizeOf(construction, *kind);
    const bool isSide = *kind == OverallSizeKind::leftHeight || *kind == OverallSizeKind::rightHeight;
    return int(isSide ? std::round(mm) : std::floor(mm));
}

static QString sizeLabel(const Construction& construction, const Dimension& size)
{
    if (const auto kind = overallSizeOf(size))
        return historyLabelOf(construction, *kind);
    const DivisionKey& moved = size.moved.divisions.first();
    if (moved.kind == DivisionKind::meetingLine)
        return u"Ширина штульп-створки"_s;
    return moved.kind == DivisionKind::impost && moved.nodeId.isEmpty() ? u"Размер импоста в штульпе"_s
                                                                        : u"Изменение размера"_s;
}

void CanvasState::openSizeEditor(const CanvasHit& size)
{
    if (facts().host.isViewOnly)
        return;
    focused_ = size; // the arrows go on from there
    const int mm = shownMm(position_.store().construction(), size.dimension);
    setDoing(TypingSize{size, mm, QString::number(mm)});
}

void CanvasState::typeSize(const QString& text)
{
    if (const auto* typing = doing<TypingSize>(); typing && typing->text != text)
        setDoing(TypingSize{typing->size, typing->shownMm, text});
}

bool CanvasState::hasTypedSize() const
{
    const auto* typing = doing<TypingSize>();
    return typing && isNonBlank(typing->text) && typing->text != QString::number(typing->shownMm);
}

void CanvasState::cancelSizeEditor()
{
    if (doing<TypingSize>())
        setDoing(Idle());
}

CanvasState::Taken CanvasState::takeTypedSize()
{
    const auto* typing = doing<TypingSize>();
    if (!typing)
        return Taken::asTyped;
    const TypingSize given = *typing;
    const auto refuse = [&](const QString& reason) {
        setDoing(TypingSize{given.size, given.shownMm, given.text, reason});
        return Taken::refused;
    };
    const auto whole = parseInt(given.text);
    if (!whole && isNonBlank(given.text))
        return refuse(u"Укажите целое число"_s);
    if (!whole || *whole == given.shownMm) {
        cancelSizeEditor();
        return Taken::asTyped;
    }
    const double typedMm = *whole;

    const Dimension& size = given.size.dimension;
    const auto kind = overallSizeOf(size);
    if (kind) {
        const SizeLimits limits = limitsFor(facts().construction(), *kind);
        if (typedMm < limits.least || typedMm > limits.most)
            return refuse(sizeLimitsText(limits));
    }
    const bool isChanged =
        position_.store().edit(sizeLabel(facts().construction(), size), [&](const Construction& window) {
            return kind ? applyOverallSizeValue(window, *kind, typedMm)
                        : applySegmentSizeValue(window, size.moved, typedMm, rules());
        });
    if (!isChanged)
        return refuse(u"Здесь такой размер невозможен"_s);
    setDoing(Idle());
    return !kind && tellNearestSize(given.size, typedMm) ? Taken::nearest : Taken::asTyped;
}

// Its neighbours may have stopped a line before the place that was asked for.
bool CanvasState::tellNearestSize(const CanvasHit& size, double typedMm)
{
    const auto sizeMm = segmentSizeOf(position_.store().construction(), size.dimension.moved);
    if (!sizeMm || std::abs(*sizeMm - typedMm) < 0.5)
        return false;
    notices_.tell(u"Ближайший возможный размер: %1 мм"_s.arg(std::lround(*sizeMm)), TopToastType::warning);
    return true;
}
