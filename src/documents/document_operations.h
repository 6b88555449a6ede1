#pragma once

#include "core/state.h"
#include "documents/document_outlet.h"

#include <functional>
#include <optional>

class Notices;

// The buttons of a dialog that make one document: fetch it, hand it over, tell how it went. One at a time.
class DocumentOperations : public State {
    Q_OBJECT

public:
    DocumentOperations(DocumentOutlet& outlet, Notices& notices) : outlet_(outlet), notices_(notices) { }

    // Nothing happens while another one runs. An empty text tells nothing; a cancelled one neither.
    Task<> run(DocumentAction action, std::function<Task<DownloadedFile>()> fetch, QString doneText);
    std::optional<DocumentAction> running() const { return running_; }

private:
    DocumentOutlet& outlet_;
    Notices& notices_;
    std::optional<DocumentAction> running_;
    bool hasFailed_ = false; // the last time
};
