/*
 * Turns the status object of a position into a colour and a hint, and marks the product type with
 * them. An invalid colour stands for "nothing to mark" and decides the size and weight of the text
 * as well.
 */
#include "orders/positions/position_status_label.h"

#include "core/json.h"
#include "ui/overlays/hint.h"

using namespace Qt::StringLiterals;

namespace {

struct StatusWords {
    QLatin1StringView code;
    QStringView name;
    QRgb color;
};

constexpr StatusWords statuses[] = {
    {"input_required"_L1, u"Ожидает ввода", 0x8d6e4f},
    {"review"_L1, u"Нужна проверка", 0xf57c00},
    {"needs_review"_L1, u"Нужна проверка", 0xf57c00},
    {"blocked"_L1, u"Не поддерживается", 0xc62828},
};
// For a code that is not in the table, so that a new one still gets marked.
constexpr StatusWords unknown{{}, u"Статус неизвестен", 0x9e9e9e};

} // namespace

PositionStatusLook positionStatusOf(const QJsonObject& item)
{
    const QJsonObject json = objectOf(item, u"position_status");
    // A missing status counts as ready.
    const QString code = textOf(json, u"status");
    if (code.isEmpty() || code == "ready"_L1)
        return {};
    const auto* known = std::ranges::find(statuses, code, &StatusWords::code);
    const StatusWords& status = known == std::end(statuses) ? unknown : *known;

    QStringList lines{status.name.toString()};
    for (const QString& reason : textsOf(listOf(json, u"reasons")))
        lines << u"• "_s + reason;
    // The codes follow the reasons on one last line, those of `reason_codes` first.
    const QStringList codes = textsOf(listOf(json, u"reason_codes")) + textsOf(listOf(json, u"info_codes"));
    if (!codes.isEmpty())
        lines << u"Коды: "_s + codes.join(u", "_s);
    // QColor takes an opaque colour from a QRgb, so the table can do without alpha.
    return {QColor(status.color), lines.join(u'\n')};
}

PositionStatusLabel::PositionStatusLabel(bool isCompact, QWidget* parent)
    : ElidedLabel({}, {}, parent), isCompact_(isCompact)
{
}

// Sets everything on each call, because a row is shown again with other data.
void PositionStatusLabel::show(const QJsonObject& item, const QString& productType)
{
    const PositionStatusLook status = positionStatusOf(item);
    const bool isMarked = status.color.isValid();
    setLook({.size = isMarked && isCompact_ ? 12 : 14, .weight = isMarked ? Weight::bold : Weight::normal, .lines = 2});
    setColor(status.color);
    setText(productType);
    setHint(this, status.hint);
}
