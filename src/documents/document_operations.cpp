#include "documents/document_operations.h"

#include "core/busy.h"
#include "ui/dialogs/notices.h"

using namespace Qt::StringLiterals;

Task<> DocumentOperations::run(DocumentAction action, std::function<Task<DownloadedFile>()> fetch, QString doneText)
{
    if (running_)
        co_return;
    running_ = action;
    if (std::exchange(hasFailed_, false))
        notices_.tryAgain();
    touch();
    const BusyGuard running(this, [this] {
        running_.reset();
        touch();
    });
    QString problem = u"Не удалось подготовить PDF: "_s;
    try {
        const DownloadedFile file = co_await fetch();
        if (action == DocumentAction::print)
            problem = u"Не удалось напечатать: "_s; // the PDF is there
        if (co_await outlet_.deliver(action, file) && !doneText.isEmpty())
            notices_.tell(doneText, TopToastType::success);
    } catch (const std::exception& failure) {
        hasFailed_ = true;
        notices_.tell(problem + failureText(failure), TopToastType::error);
    }
}
