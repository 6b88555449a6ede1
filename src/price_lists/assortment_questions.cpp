#include "price_lists/assortment_questions.h"

#include "ui/dialogs/questions.h"
#include "ui/display/elided_label.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

static constexpr int questionWidth = 560;

static Task<std::optional<ProfilePriceListConfirmation>> askAboutProfiles(QWidget& panel, QString title, QString text)
{
    using enum ProfilePriceListConfirmation;
    auto* dialog = new DialogOf<ProfilePriceListConfirmation>(
        {.title = title, .width = questionWidth, .gap = 20, .hasCross = false});
    dialog->body()->addWidget(paragraphLabel(text));
    dialog->body()->addWidget(paragraphLabel(
        u"Отключить в настройках производства комплектующие, которых нет в этом прайсе? Эта операция только отключает "
        "отсутствующие комплектующие и не включает ранее отключённые. Назначения, количества и цены не изменятся."_s));
    dialog->addCancelButton();
    Button* only = dialog->addButton({.text = u"Только подтвердить"_s, .kind = ButtonKind::outlined});
    Button* both = dialog->addButton({.text = u"Подтвердить и отключить"_s, .kind = ButtonKind::filled});
    QObject::connect(only, &Button::clicked, dialog, [dialog] { dialog->closeWith(assortmentOnly); });
    QObject::connect(both, &Button::clicked, dialog, [dialog] { dialog->closeWith(assortmentAndSyncComponents); });
    only->setFocus(); // a hasty Enter switches nothing off
    co_return co_await openDialog(panel, dialog);
}

Task<std::optional<ProfilePriceListConfirmation>> askToConfirmAssortment(
    QWidget& panel, PriceListKind kind, AssortmentCounts counts)
{
    const QString title = u"Подтвердить рабочий прайс?"_s;
    const QString text = assortmentTexts(kind).confirmation.arg(counts.matched).arg(counts.excluded);
    if (kind == PriceListKind::profiles)
        co_return co_await askAboutProfiles(panel, title, text);
    const bool isSure = co_await confirmDialog(
        panel, {.title = title, .text = text, .confirmText = u"Подтвердить ассортимент"_s, .width = questionWidth});
    co_return isSure ? std::optional(ProfilePriceListConfirmation::assortmentOnly) : std::nullopt;
}

Task<bool> askToWithdrawAssortment(QWidget& panel, PriceListKind kind)
{
    return confirmDialog(panel,
        {.title = u"Отключить ограничение прайсом?"_s,
            .text = assortmentTexts(kind).withdrawal,
            .confirmText = u"Отключить ограничение"_s,
            .width = questionWidth});
}

Task<bool> askToDropPriceList(QWidget& dialog)
{
    return confirmDialog(dialog,
        {.title = u"Прайс не подтверждён"_s,
            .text = u"Он не станет рабочим, и загружать его придётся ещё раз."_s,
            .confirmText = u"Сохранить без прайса"_s,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true});
}
