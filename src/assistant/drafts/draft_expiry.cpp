#include "assistant/drafts/product_draft_tab.h"
#include "core/clock.h"

using namespace Qt::StringLiterals;
using namespace std::chrono_literals;

// The service keeps a draft for a while only. What was said and drawn stays longer: until its tab is closed.

bool isDraftExpired(const AiProductDraft& draft)
{
    return draft.expiresAt <= currentTime();
}

// A timer counts milliseconds in 31 bits: 24 days.
void AiProductDraftTab::scheduleDraftExpiry()
{
    if (!draft_)
        return;
    const std::chrono::milliseconds left(currentTime().msecsTo(draft_->expiresAt));
    expiry_.start(std::clamp<std::chrono::milliseconds>(left, 0ms, 24h));
}

// The member's own words about the window, as they can be sent once more.
QString AiProductDraftTab::description() const
{
    QStringList texts;
    for (const AiHistoryTurn& turn : conversation_.tabHistorySnapshot(id()))
        if (turn.role == AiConversationRole::user)
            texts << turn.text;
    return texts.join(u'\n');
}

void AiProductDraftTab::tellExpiry()
{
    construction_.rest(); // nobody would confirm an edit any more
    if (!std::exchange(isExpiryTold_, true)) {
        QString text = u"Срок черновика истёк. Начните описание изделия заново."_s;
        if (!mayBeOrdered_) {
            restoreText(description());
            text =
                u"Срок черновика истёк, заказать его уже нельзя. Чертёж останется здесь, пока вы не закроете вкладку. "
                u"Отправьте описание ещё раз, и откроется новый черновик."_s;
            if (construction_.hasManualEdits())
                text += u" То, что вы меняли на чертеже, в описание не входит: это нужно будет повторить."_s;
        }
        conversation_.appendMessageForTab(systemMessage(text), id());
    }
    emit expired();
    touch();
}
