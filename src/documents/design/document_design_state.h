#pragma once

#include "api/api_reply.h"
#include "api/page_load.h"
#include "core/busy.h"
#include "core/state.h"
#include "documents/design/document_design.h"
#include "ui/dialogs/notices.h"
#include "ui/dialogs/pick_file.h"

#include <functional>

class ApiClient;

// What the state needs from the computer. A test gives it a picture and notes what is opened.
struct DesignFiles {
    std::function<Task<std::optional<PickedFile>>()> pickLogo; // nothing: cancelled
    std::function<Task<bool>(DownloadedFile)> openPdf; // also when the screen has gone; false: no program took it
};

enum class DesignWork { save, preview, reset, upload, removeLogo };

// The screen on which an owner decides how the company's documents look.
class DocumentDesignState : public State {
    Q_OBJECT

public:
    DocumentDesignState(ApiClient& api, Dialogs& dialogs, DesignFiles files)
        : api_(api), dialogs_(dialogs), files_(std::move(files))
    {
    }

    bool isLoading() const { return load_.isRunning(); }
    const QString& loadError() const { return load_.error(); }
    const std::optional<DocumentDesign>& loadedDesign() const { return loadedDesign_; } // as the server has it
    DocumentDesign design() const { return withDraft(loadedDesign_.value_or(DocumentDesign()), draft_); }
    const QByteArray& logoBytes() const { return logoBytes_; }
    std::optional<DesignWork> running() const { return running_; }
    bool isDirty() const { return !draft_.isEmpty(); }
    // Another value than the member's own that a colleague has saved meanwhile; empty: none.
    QString savedByColleague(DesignText place) const;

    void setText(DesignText place, const QString& text);
    void choose(DesignText place, const QString& code); // the template or the colour; nothing while work is under way

    Task<> loadDocumentDesign(); // in place of what the member has changed, once he has agreed
    Task<> reloadKeepingDraft() { return load(true); } // below it

    // The caller has checked the inputs.
    Task<> saveDesign();
    Task<> previewDesign();
    Task<> resetDesignToDefault();
    Task<> pickAndUploadLogo();
    Task<> removeLogoFromDesign();

signals:
    void told(const QString& message, bool isError);

private:
    BusyGuard begin(DesignWork work);
    Task<DocumentDesign> written(Task<DocumentDesign> write, std::function<bool(DocumentDesign)> isDone);
    void adopt(const DocumentDesign& saved);
    void forget(const DocumentDesignDraft& sent);
    void report(const std::exception& failure);
    Task<> load(bool keepsDraft);

    ApiClient& api_;
    Dialogs& dialogs_;
    DesignFiles files_;
    std::optional<DocumentDesign> loadedDesign_;
    DocumentDesignDraft draft_;
    QByteArray logoBytes_;
    PageLoad load_{[this] { load(true); }};
    std::optional<DesignWork> running_;
};
