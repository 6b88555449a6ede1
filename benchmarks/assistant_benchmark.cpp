#include "assistant/assistant_page.h"
#include "assistant/conversation/message_route.h"
#include "assistant/draft_view/product_draft_tab_view.h"
#include "benchmarks/figures.h"
#include "constructor/constructor_editor.h"
#include "demo/catalogs/catalogs.h"
#include "tests/assistant/contracts/answer_samples.h"
#include "tests/support/answered_dialogs.h"
#include "tests/support/page_services.h"
#include "tests/support/signed_in_client.h"

#include <QAbstractButton>
#include <QCoreApplication>
#include <QKeyEvent>
#include <QPlainTextEdit>

using namespace Qt::StringLiterals;

namespace {

// A large facade with the hardware of all its sashes.
QByteArray answerWithHardwareLines(int count)
{
    QJsonObject answer = answer_samples::materialPrices();
    QJsonObject hardware = objectOf(answer, u"hardware_bom");
    QJsonObject line = listOf(hardware, u"lines").first().toObject();
    QJsonArray lines;
    for (int number = 0; number < count; ++number) {
        line.insert("line_key"_L1, u"line-%1"_s.arg(number));
        lines.append(line);
    }
    hardware.insert("lines"_L1, lines);
    answer.insert("hardware_bom"_L1, hardware);
    return encodeJson(answer);
}

// It is read between two frames, while the member looks at his drawing.
void readHardwareList(benchmark::State& state)
{
    const QByteArray answer = answerWithHardwareLines(200);
    setLimit(state, 2);
    for ([[maybe_unused]] auto step : state)
        benchmark::DoNotOptimize(readContract<AiWorkspaceReadResponse>(decodeJson(answer).toObject()));
}
BENCHMARK(readHardwareList)->Unit(benchmark::kMillisecond);

// Sent with Enter: the longest message that the field takes, in the words that the rules look for.
void routeLongMessage(benchmark::State& state)
{
    const QString text = u"окно с профилем без арочного стекла посчитай его "_s.repeated(41).left(2000);
    const RouteFacts facts{.isProductMode = true, .hasLiveDraft = true, .hasUnexpiredDraft = true};
    setLimit(state, 16);
    for ([[maybe_unused]] auto step : state)
        benchmark::DoNotOptimize(routeOf(text, facts));
}
BENCHMARK(routeLongMessage)->Unit(benchmark::kMillisecond);

void typeLetters(benchmark::State& state, QPlainTextEdit& input)
{
    setLimit(state, 4);
    bool isLetter = false;
    for ([[maybe_unused]] auto step : state) {
        isLetter = !isLetter;
        QKeyEvent key(
            QEvent::KeyPress, isLetter ? Qt::Key_A : Qt::Key_Backspace, Qt::NoModifier, isLetter ? u"a"_s : QString());
        QCoreApplication::sendEvent(&input, &key);
        QCoreApplication::processEvents();
    }
}

// The page of a member whose company has one production, so that nobody is asked for it.
struct ShownPage {
    TestTheme theme;
    DemoService service;
    PageServices member{service, u"owner@rivton.test"_s};
    OverlayHost window{theme.theme};
    AssistantPage* page = new AssistantPage(member);
    QPlainTextEdit* input = page->findChild<QPlainTextEdit*>(u"ai-chat-input"_s);

    ShownPage()
    {
        service.data<DemoCatalogs>().productions.removeIf(
            [](const QJsonObject& one) { return textOf(one, u"id") != demoMainProduction; });
        window.resize(1440, 900);
        window.show();
        window.setPage(page);
    }
    bool say(const QString& text) // true: it was sent, and answered
    {
        auto* send = page->findChild<QAbstractButton*>(u"ai-chat-send"_s);
        input->setPlainText(text);
        if (!waitFor([&] { return send->isEnabled(); }))
            return false;
        send->click();
        return waitFor([&] { // the field empties when the message is on its way
            return input->toPlainText().isEmpty() && !page->findChild<QWidget*>(u"ai-chat-sending"_s);
        });
    }
};

// A letter in the field for messages, until it can be seen. Above it stand 200 messages, every other one with cards.
void typeBelowLongConversation(benchmark::State& state)
{
    constexpr int questions = 100;
    ShownPage shown;
    for (int i = 0; i < questions; ++i)
        if (!shown.say(u"Покажи приоритетные заказы"_s))
            return state.SkipWithError("a message was not answered");
    typeLetters(state, *shown.input);
}
BENCHMARK(typeBelowLongConversation)->Unit(benchmark::kMillisecond);

// The same while a constructor stands beside the chat.
void typeBesideConstructor(benchmark::State& state)
{
    ShownPage shown;
    if (!shown.say(u"окно 1500 на 1400, три створки"_s)
        || !waitFor([&] { return shown.page->findChild<ConstructorEditor*>(); }))
        return state.SkipWithError("there is no constructor");
    waitFor([] { return false; }, std::chrono::seconds(2)); // it is confirmed and described
    typeLetters(state, *shown.input);
}
BENCHMARK(typeBesideConstructor)->Unit(benchmark::kMillisecond);

// The workspace of a draft with its constructor, until it can be seen.
void openDraftWithConstructor(benchmark::State& state)
{
    TestTheme theme;
    DemoService service;
    SignedInClient api(service, u"owner@rivton.test"_s);
    AnsweredDialogs dialogs;
    AiAssistantController assistant(api, dialogs, dialogs);
    assistant.setCanChat(true);
    dialogs.answers << std::any(0);
    finished(assistant.routeAssistantMessage(u"новое окно 1500 на 1400, три створки"_s));
    AiProductDraftTab* tab = assistant.activeProductDraftTab();
    if (!tab || !waitFor([&] { return tab->construction().workspaceAnswer().has_value(); }))
        return state.SkipWithError("the draft was not confirmed");
    OverlayHost window{theme.theme};
    window.resize(1440, 900);
    window.show();
    setLimit(state, 150);
    for ([[maybe_unused]] auto step : state) {
        window.setPage(new ProductDraftTabView(assistant, *tab, theme.preferences.settings));
        QCoreApplication::processEvents();
    }
}
BENCHMARK(openDraftWithConstructor)->Unit(benchmark::kMillisecond);

} // namespace
