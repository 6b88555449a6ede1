#include "documents/offer_questions.h"

#include "ui/dialogs/sending_dialog.h"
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
        return button;
    };
    offer(u"Рассчитать по настройкам прошлого КП"_s, ButtonKind::outlined, OfferTermsMode::previousOfferTerms);
    offer(u"Рассчитать по текущему ценообразованию"_s, ButtonKind::filled, OfferTermsMode::orderTerms)->setFocus();
    co_return co_await openDialog(opener, dialog);
}

namespace {

class FooterTextDialog : public SendingDialog<QString> {
public:
    FooterTextDialog(const QString& earlierText, Sending<QString> issue)
        : SendingDialog({.title = u"Текст в конце КП"_s, .width = 568, .hasCross = false}, std::move(issue))
    {
        const int longest = std::max(10000, int(earlierText.size())); // one of the print dialog, where more fits
        auto* text =
            new TextField({.label = u"Дополнительный текст"_s, .limit = longest, .leastLines = 5, .mostLines = 8});
        text->setText(earlierText);
        body()->addWidget(text);
        addCancelButton();
        Button* without = addButton({.text = u"Без текста"_s, .kind = ButtonKind::outlined});
        connect(without, &Button::clicked, this, [this] { submit({}); });
        Button* confirm = addButton({.text = u"Продолжить"_s, .kind = ButtonKind::filled});
        connect(confirm, &Button::clicked, this, [this, text] { submit(text->text()); });
        text->selectAll(); // who types another one replaces it
        text->editor()->setFocus();
    }
};

} // namespace

Task<> askOfferFooterText(QWidget& opener, QString earlierText, std::function<Task<bool>(QString)> issue)
{
    co_await openDialog(opener, new FooterTextDialog(earlierText, {std::move(issue)}));
}
