#include "positions/position_editor_state.h"

#include "construction/position_body.h"
#include "positions/position_writes.h"

using namespace Qt::StringLiterals;

Task<> PositionEditorState::savePositionFlow()
{
    if (isEditingLocked())
        co_return;
    position_.store().endStep();
    isSaving_ = true;
    touch();
    QString error;
    std::optional<int> revision = revision_;
    try {
        QJsonObject body = positionBody(facts().draft.activeModule().item, position_.store().construction());
        body[u"notes"_s] = textOrNull(notes_.trimmed());
        const QJsonObject answer = co_await writePosition(
            api_, {.orderId = request_.orderId, .itemId = request_.itemId, .body = body, .revision = revision_});
        revision = readRevision(answer);
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    isSaving_ = false;
    touch();
    if (error.isEmpty())
        emit saved({revision});
    else
        notices_.tell(error, TopToastType::error);
}
