#include "assistant/drafts/product_draft_tab.h"

using namespace Qt::StringLiterals;

Task<> AiProductDraftTab::equalizeDraft(QString text, ConstructorMullionDistribution distribution)
{
    const int work = begin(DraftWork::equalizing);
    const BusyGuard working = ending(work);
    isProductMode_ = true;
    clearSentText(text);
    conversation_.appendMessageForTab(userMessage(text), id());
    const QString reply = co_await moveMullions(distribution, work);
    conversation_.appendMessageForTab(draftMessage(reply), id());
}

// Answers what to say about it. What was known of the construction before holds until Core has confirmed the new one.
Task<QString> AiProductDraftTab::moveMullions(ConstructorMullionDistribution distribution, int work)
{
    const bool isKnown = co_await construction_.syncConstructorEdits();
    if (!isKnown || !isCurrent(work)) // also when the member has gone on meanwhile
        co_return u"Не могу применить выравнивание: Core не подтвердил текущий черновик. Конструкция оставлена без "
                  u"изменений."_s;
    const bool isAxis = distribution == ConstructorMullionDistribution::equalAxis;
    const QJsonObject before = construction_.position().store().storeConfiguration();
    switch (construction_.distributeMullions(distribution)) {
    case ConstructorMullionDistributionResult::unavailable:
        co_return u"Не могу применить выравнивание: конструктор ещё не готов или в основном делении нет импостов."_s;
    case ConstructorMullionDistributionResult::unchanged:
        co_return isAxis ? u"Импосты уже распределены равномерно по осям."_s : u"Видимые размеры стёкол уже равны."_s;
    case ConstructorMullionDistributionResult::applied:
        break;
    }
    if (!co_await construction_.syncConstructorEdits())
        co_return construction_.takeBack(before)
            ? u"Не могу применить выравнивание: Core отклонил получившуюся конструкцию. Предыдущий черновик "
              u"восстановлен."_s
            : u"Импосты распределены, но конструкция с тех пор изменилась. Core проверит её вместе с новыми "
              u"изменениями."_s;
    removeCalculation();
    tellOrderStays();
    emit dialogsOutdated();
    co_return isAxis ? u"Готово: импосты распределены равномерно по осям. Core подтвердил обновлённый черновик."_s
                     : u"Готово: импосты распределены так, чтобы видимые размеры стёкол были равны. Core подтвердил "
                       u"обновлённый черновик."_s;
}
