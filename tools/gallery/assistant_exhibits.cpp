/*
 * Brings the assistant page and the voice panel into many states by playing a user's steps on
 * them. Text goes into the chat input, buttons are pressed in turn, and the event loop runs while
 * the next button is awaited. The assistant exhibits share one signed-in member, so whatever its
 * service keeps carries over from one to the next. The voice exhibits need no member: they open
 * the panel over an empty page and feed it scripted speech. Each wait ends after ten seconds at
 * the latest, and the exhibit then stays as far as it got.
 */
#include "assistant/assistant_page.h"
#include "assistant/voice/voice_input_panel.h"
#include "demo/catalogs/catalogs.h"
#include "tests/support/scripted_speech.h"
#include "tools/gallery/exhibit.h"
#include "tools/gallery/sample_member.h"
#include "ui/fields/text_field.h"

#include <QAbstractButton>
#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QPlainTextEdit>

using namespace Qt::StringLiterals;

namespace {

// Of a company with one production, so that nobody is asked for it.
SampleMember& assistantMember()
{
    static SampleMember member;
    // The flag is there for its initialiser, which runs at the first call and not again; later
    // calls return the same prepared member.
    static const bool isReady = [] {
        member.service.data<DemoCatalogs>().productions.removeIf(
            [](const QJsonObject& production) { return textOf(production, u"id") != demoMainProduction; });
        const Services services = member;
        services.session.signIn(u"owner@rivton.test"_s, u"rivton"_s); // once: it would drop what is being asked
        return true;
    }();
    Q_UNUSED(isReady)
    return member;
}

QWidget* assistantPage()
{
    return new AssistantPage(assistantMember());
}

// Searches the whole window, not just the page, so that buttons placed outside the page are found
// too. The key is compared by its beginning, and the first visible and enabled match wins.
QAbstractButton* enabledButton(const QWidget& page, const QString& key)
{
    for (auto* button : page.window()->findChildren<QAbstractButton*>())
        if (button->objectName().startsWith(key) && button->isVisible() && button->isEnabled())
            return button;
    return nullptr;
}

// The first whose key begins like this, once it can be pressed for longer than a moment; or null after a while.
QAbstractButton* readyButton(const QWidget& page, const QString& key)
{
    // The short timer starts anew whenever the button is missing or disabled. A button that
    // becomes ready after 1000 ms and stays so is returned at about 1300 ms; if it is disabled
    // again at 1200 ms, the 300 ms are counted afresh from when it comes back.
    QDeadlineTimer deadline(10'000), moment(300);
    while (!deadline.hasExpired()) {
        if (!enabledButton(page, key))
            moment.setRemainingTime(300);
        else if (moment.hasExpired())
            return enabledButton(page, key);
        // Without this the page could not receive answers or update itself while the loop waits,
        // and the button would not change.
        QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    }
    return nullptr;
}

// Presses these in turn; the last one only has to be there.
Exhibit::Open afterSaying(const QString& text, const QStringList& buttons = {})
{
    // Captured by value, because the function is run when the exhibit is opened, long after the
    // arguments are gone.
    return [text, buttons](QWidget& page) {
        page.findChild<QPlainTextEdit*>(u"ai-chat-input"_s)->setPlainText(text);
        QAbstractButton* next = readyButton(page, u"ai-chat-send"_s);
        // Each round presses the button found before and waits for the next one. With {calculate,
        // aboutCore} it presses send, waits for calculate, presses it, and stops once aboutCore is
        // ready.
        for (const QString& key : buttons) {
            if (next)
                next->click();
            // If a button does not come in time, this is null: the press is left out, but the
            // following keys are still waited for.
            next = readyButton(page, key);
        }
        // With no further buttons the loop has not run, so send is pressed here and nothing is
        // awaited after it.
        if (next && buttons.isEmpty())
            next->click();
    };
}

Exhibit::Open afterOpeningOffer(const QString& text)
{
    return [text](QWidget& page) {
        // Returns as soon as the message is sent, which is why the offer has to be awaited
        // separately below.
        afterSaying(text)(page);
        const QDeadlineTimer deadline(10'000);
        const auto isLoaded = [&] { // it has no other versions to offer before
            const auto* versions = page.findChild<QAbstractButton*>(u"ai-commercial-version-picker"_s);
            // isHidden() asks about the picker itself, whereas isVisible() would also be false
            // while a parent is not shown.
            return versions && !versions->isHidden();
        };
        while (!isLoaded() && !deadline.hasExpired())
            QCoreApplication::processEvents(QEventLoop::AllEvents, 10);
    };
}

// Names size, opening, colour, profile and glass in one message, so that one text can serve all
// exhibits that go on from a complete window. It is defined before them because afterSaying()
// copies it while they are initialised.
const QString completeWindow =
    u"новое окно 1300 на 1400, глухое, белое, профиль VEKA Softline 70, стеклопакет 4М1-16-4М1"_s;
// These may be just the beginnings of keys, as enabledButton() compares with startsWith().
// anyOrder relies on it: it takes the first order whose key begins like this, whichever that is.
const QString addToOrder = u"ai-workspace-add-to-order"_s, anyOrder = u"ai-workspace-order-d"_s,
              confirmAddition = u"ai-workspace-add-confirm"_s, aboutCore = u"ai-workspace-core-link"_s,
              showHardware = u"ai-workspace-show-hardware"_s, aboutSources = u"ai-workspace-sources-link"_s,
              calculate = u"ai-product-calculate"_s;

const Exhibit emptyAssistant(u"assistant"_s, assistantPage);
const Exhibit drawnDraft(
    u"assistant-draft"_s, assistantPage, afterSaying(u"новое окно 1300 на 1400, две створки, антрацит"_s));
const Exhibit unsizedDraft(u"assistant-question"_s, assistantPage, afterSaying(u"новое окно, две створки"_s));
const Exhibit foundOrder(u"assistant-order"_s, assistantPage, afterSaying(u"Найди заказ 14280"_s));
const Exhibit openOffer(u"assistant-offer"_s, assistantPage, afterOpeningOffer(u"КП заказа 14278"_s));
Exhibit::Open afterOpeningPreviewThatFails(int status)
{
    return [status](QWidget& page) {
        // The failing answer has to be in place before the message is sent, since the message is
        // what leads the page to ask for the preview.
        assistantMember().service.answer(
            "POST", u"/api/ai/commercial-artifacts/current-preview/export-pdf"_s, status, {});
        afterOpeningOffer(u"Предпросмотр КП заказа 14278"_s)(page);
    };
}

const Exhibit staleOffer(u"assistant-offer-stale"_s, assistantPage, afterOpeningPreviewThatFails(409));
const Exhibit failedOffer(u"assistant-offer-failed"_s, assistantPage, afterOpeningPreviewThatFails(500));
const Exhibit attention(u"assistant-attention"_s, assistantPage, afterSaying(u"Что сейчас требует моего внимания?"_s));
const Exhibit coreDetails(u"assistant-core"_s, assistantPage, afterSaying(completeWindow, {aboutCore, showHardware}));
// The key is given twice because the last one is not pressed: the first opens the sources and the
// second waits until the link is ready again.
const Exhibit sourceDetails(
    u"assistant-sources"_s, assistantPage, afterSaying(completeWindow, {aboutSources, aboutSources}));
const Exhibit calculatedDraft(
    u"assistant-calculated"_s, assistantPage, afterSaying(completeWindow, {calculate, aboutCore, showHardware}));
const Exhibit ordersToChoose(
    u"assistant-add-to-order"_s, assistantPage, afterSaying(completeWindow, {addToOrder, anyOrder}));
const Exhibit addition(
    u"assistant-addition"_s, assistantPage, afterSaying(completeWindow, {addToOrder, anyOrder, confirmAddition}));
const Exhibit addedPosition(u"assistant-added"_s, assistantPage,
    afterSaying(completeWindow, {addToOrder, anyOrder, confirmAddition, u"ai-order-created-open-"_s}));

// As the last key is merely awaited, the form is left open with its button ready and not yet
// pressed.
const QStringList orderForm{u"ai-product-create-order"_s, u"ai-order-prepare"_s};

// The answer to the confirm has got lost: nobody knows whether the order exists.
void loseNewOrder(QWidget& page)
{
    afterSaying(completeWindow, orderForm)(page);
    const auto fill = [&](const QString& key, const QString& text) {
        if (auto* field = page.window()->findChild<TextField*>(key))
            field->setText(text);
    };
    fill(u"ai-order-customer-name"_s, u"Анна Орлова"_s);
    fill(u"ai-order-customer-phone"_s, u"+7 900 000-00-00"_s);
    // Broken off after the form has opened and before anything in it is pressed, so the steps up
    // to here get their usual answers.
    assistantMember().service.breakOff("POST", u"/api/ai/product-drafts/workspace/actions/confirm"_s);
    for (const auto& key : {u"ai-order-prepare"_s, u"ai-order-confirm"_s})
        if (QAbstractButton* button = readyButton(page, key))
            button->click();
    // The result is not needed. The call gives the lost answer time to arrive and the page time to
    // offer the confirm button again.
    readyButton(page, u"ai-order-confirm"_s);
}

const Exhibit newOrder(u"assistant-new-order"_s, assistantPage, afterSaying(completeWindow, orderForm));
const Exhibit lostOrder(u"assistant-new-order-lost"_s, assistantPage, loseNewOrder);

// The panel over an empty page, once all of this has been recognised.
Exhibit::Open afterRecording(const QString& text, bool isFinal)
{
    return [=](QWidget& page) {
        // One speech object serves all recordings and lives until the program ends, so it outlasts
        // each panel that was given a reference to it.
        static ScriptedSpeech speech;
        auto* panel = new VoiceInputPanel(speech);
        openDialog(page, panel, DialogShape::bottomSheet);
        // A null text, as made by {}, stops here and leaves the panel as it opens, before any
        // recording.
        if (text.isNull())
            return;
        // Capture has to be started first, so that there is a session under way for the recognised
        // text to belong to.
        panel->capture().startVoiceCapture();
        emit speech.recognised(speech.session, text, isFinal);
    };
}
QWidget* pageBelowPanel()
{
    return new QWidget;
}

const Exhibit voiceReady(u"assistant-voice-ready"_s, pageBelowPanel, afterRecording({}, false));
const Exhibit voiceListening(
    u"assistant-voice-listening"_s, pageBelowPanel, afterRecording(u"окно 1300 на 1400, две створки"_s, false));
const Exhibit voiceReview(u"assistant-voice-review"_s, pageBelowPanel,
    afterRecording(u"окно 1300 на 1400, две створки, правая поворотно-откидная"_s, true));
const Exhibit voiceError(u"assistant-voice-error"_s, pageBelowPanel, afterRecording(u""_s, true));
const Exhibit voiceUnavailable(u"assistant-voice-unavailable"_s, pageBelowPanel, [](QWidget& page) {
    // Static for the same reason as the scripted speech: the panel refers to it after this
    // function has returned.
    static UnconfiguredSpeechProvider speech;
    openDialog(page, new VoiceInputPanel(speech), DialogShape::bottomSheet);
});

} // namespace
