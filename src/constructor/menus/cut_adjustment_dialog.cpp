/*
 * Asks for a correction of a mullion's cut length and accepts only whole millimetres from -50 to
 * 50. cutAdjustmentFrom() both checks the text for the prompt and converts the final answer, so
 * the two can't disagree about what is valid.
 */
#include "constructor/menus/cut_adjustment_dialog.h"

#include "ui/dialogs/questions.h"

using namespace Qt::StringLiterals;

std::optional<int> cutAdjustmentFrom(const QString& text)
{
    bool isNumber = false;
    // Spaces around the number are dropped: " -50 " gives -50, while "51", "1.5" and an empty text
    // give nothing.
    const int mm = text.trimmed().toInt(&isNumber);
    return isNumber && mm >= -50 && mm <= 50 ? std::optional(mm) : std::nullopt;
}

Task<std::optional<int>> editMullionCutAdjustment(QWidget& canvas, int currentMm)
{
    const auto check = [](const QString& text) {
        return cutAdjustmentFrom(text) ? QString() : u"Введите целое число от −50 до +50 мм."_s;
    };
    const std::optional<QString> text = co_await promptDialog(canvas,
        {.title = u"Корректировка длины импоста"_s,
            .label = u"Поправка к расчётной длине, мм"_s,
            .help = u"От −50 до +50 мм. Положение импоста не изменится."_s,
            .value = QString::number(currentMm),
            .confirmText = u"Применить"_s,
            .missingText = check({}),
            .check = check});
    co_return text ? cutAdjustmentFrom(*text) : std::nullopt;
}
