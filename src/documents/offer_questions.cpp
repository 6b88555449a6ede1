#include "documents/offer_questions.h"

#include "ui/dialogs/dialog.h"
#include "ui/display/elided_label.h"
#include "ui/fields/text_field.h"

#include <QVBoxLayout>

using namespace Qt::StringLiterals;

Task<std::optional<OfferTermsMode>> chooseOfferTermsMode(QWidget& opener, bool hasActiveOffer)
{
    if (!hasActiveOffer)
        co_return OfferTermsMode::orderTerms;
    auto* dialog =
        new DialogOf<OfferTermsMode>({.title = u"Условия новой редакции КП"_s, .width = 760, .hasCross = false});
    dialog->body()->addWidget(
        paragraphLabel(u"Можно сохранить условия прошлого КП или пересчитать редакцию по текущим условиям заказа."_s));
    dialog->addCancelButton();
    const auto offer = [dialog](const QString& text, ButtonKind kind, OfferTermsMode mode) {
        Button* button = dialog->addButton({.text = text, .kind = kind});
        QObject::connect(button, &Button::clicked, dialog, [dialog, mode] { dialog->closeWith(mode); });
    };
    offer(u"Рассчитать по настройкам прошлого КП"_s, ButtonKind::outlined, OfferTermsMode::previousOfferTerms);
    offer(u"Рассчитать по текущему ценообразованию"_s, ButtonKind::filled, OfferTermsMode::orderTerms);
    co_return co_await openDialog(opener, dialog);
}

Task<std::optional<QString>> askOfferFooterText(QWidget& opener)
{
    constexpr int longest = 10000;
    auto* dialog = new DialogOf<QString>({.title = u"Текст в конце КП"_s, .width = 568, .hasCross = false});
    auto* text = new TextField({.label = u"Дополнительный текст"_s, .limit = longest, .leastLines = 5, .mostLines = 8});
    dialog->body()->addWidget(text);
    dialog->addCancelButton();
    Button* without = dialog->addButton({.text = u"Без текста"_s, .kind = ButtonKind::outlined});
    QObject::connect(without, &Button::clicked, dialog, [dialog] { dialog->closeWith(QString()); });
    Button* confirm = dialog->addButton({.text = u"Продолжить"_s, .kind = ButtonKind::filled});
    QObject::connect(confirm, &Button::clicked, dialog, [dialog, text] { dialog->closeWith(text->text()); });
    text->editor()->setFocus();
    co_return co_await openDialog(opener, dialog);
}
