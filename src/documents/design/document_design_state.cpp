#include "documents/design/document_design_state.h"

#include "api/lost_answer.h"
#include "core/files.h"
#include "documents/design/document_design_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static const QString designFailure = u"Не удалось выполнить действие. Проверьте соединение и повторите."_s;

static bool hasLogo(const DocumentDesign& design)
{
    return design.logo.has_value();
}

QString DocumentDesignState::savedByColleague(DesignText place) const
{
    const auto mine = std::ranges::find(draft_.texts, place, &DocumentDesignDraft::Text::place);
    if (!loadedDesign_ || mine == draft_.texts.end())
        return {};
    const QString saved = (*loadedDesign_).*place;
    return saved == mine->before ? QString() : saved;
}

void DocumentDesignState::setText(DesignText place, const QString& text)
{
    if (!loadedDesign_)
        return;
    const QString saved = (*loadedDesign_).*place;
    const auto mine = std::ranges::find(draft_.texts, place, &DocumentDesignDraft::Text::place);
    if (mine == draft_.texts.end() && text != saved)
        draft_.texts.append({place, text, saved});
    else if (mine != draft_.texts.end() && text != saved)
        mine->typed = text;
    else if (mine != draft_.texts.end())
        draft_.texts.erase(mine);
    touch();
}

void DocumentDesignState::choose(DesignText place, const QString& code)
{
    if (!running_)
        setText(place, code);
}

// What the member has changed into the same as the server has it is no change any more.
void DocumentDesignState::adopt(const DocumentDesign& saved)
{
    loadedDesign_ = saved;
    draft_.texts.removeIf([&](const DocumentDesignDraft::Text& text) { return text.typed == saved.*text.place; });
    touch();
}

// What he has typed since then stays.
void DocumentDesignState::forget(const DocumentDesignDraft& sent)
{
    draft_.texts.removeIf([&](const DocumentDesignDraft::Text& text) { return sent.texts.contains(text); });
    for (DocumentDesignDraft::Text& text : draft_.texts)
        text.before = (*loadedDesign_).*text.place;
}

BusyGuard DocumentDesignState::begin(DesignWork work)
{
    running_ = work;
    touch();
    return BusyGuard(this, [this] {
        running_.reset();
        touch();
    });
}

void DocumentDesignState::report(const std::exception& failure)
{
    emit told(messageOf(failure, designFailure), true);
    const auto* refusal = dynamic_cast<const ApiException*>(&failure);
    if (refusal && refusal->statusCode == 409 && running_ != DesignWork::preview)
        reloadKeepingDraft();
}

// The picture of the stored logo; nothing when it cannot be had, though the logo is there.
static Task<QByteArray> logoOrNothing(ApiClient& api)
{
    try {
        co_return co_await fetchDocumentLogo(api);
    } catch (const std::exception&) {
        co_return QByteArray();
    }
}

Task<> DocumentDesignState::loadDocumentDesign()
{
    if (isDirty()
        && !co_await dialogs_.confirm({.title = u"Обновить без сохранения?"_s,
            .text = u"Несохранённые изменения будут потеряны."_s,
            .confirmText = u"Обновить"_s,
            .cancelText = u"Вернуться"_s,
            .isDestructive = true}))
        co_return;
    co_await load(false);
}

Task<> DocumentDesignState::load(bool keepsDraft)
{
    touch();
    const int load = co_await load_.begin(api_);
    std::optional<DocumentDesign> design;
    QByteArray logo;
    QString error;
    try {
        design = co_await fetchDocumentDesign(api_);
        if (design->logo)
            logo = co_await logoOrNothing(api_);
    } catch (const std::exception& failure) {
        error = messageOf(failure, designFailure);
    }
    if (!load_.end(load, error))
        co_return;
    if (design) {
        if (!keepsDraft)
            draft_ = {};
        logoBytes_ = logo;
        adopt(*design);
    }
    touch();
}

static Task<std::optional<DocumentDesign>> designSince(
    ApiClient& api, int revision, std::function<bool(DocumentDesign)> isDone)
{
    const DocumentDesign now = co_await fetchDocumentDesign(api);
    const bool isNew = now.revision != revision;
    co_return isNew&& isDone(now) ? std::optional(now) : std::nullopt;
}

// What the write has made of the design. When its answer is lost the server is asked whether the work was done.
Task<DocumentDesign> DocumentDesignState::written(
    Task<DocumentDesign> write, std::function<bool(DocumentDesign)> isDone)
{
    return answerOrFound(
        *this, write, [this, before = loadedDesign_->revision, isDone] { return designSince(api_, before, isDone); });
}

Task<> DocumentDesignState::saveDesign()
{
    if (running_ || !loadedDesign_)
        co_return;
    const BusyGuard working = begin(DesignWork::save);
    const DocumentDesignDraft sent = draft_;
    const QJsonObject wanted = documentDesignPayload(design());
    QJsonObject body = wanted;
    body.insert("expected_revision"_L1, loadedDesign_->revision);
    const auto isDone = [wanted](const DocumentDesign& now) { return documentDesignPayload(now) == wanted; };
    try {
        adopt(co_await written(saveDocumentDesign(api_, body), isDone));
        forget(sent);
        emit told(u"Оформление документов сохранено"_s, false);
    } catch (const std::exception& failure) {
        report(failure);
    }
}

// Whoever asked for a preview gets it, wherever he is by then.
static Task<bool> openDesignPreview(ApiClient& api, QJsonObject body, std::function<Task<bool>(DownloadedFile)> open)
{
    co_return co_await open(co_await previewDocumentDesign(api, body));
}

Task<> DocumentDesignState::previewDesign()
{
    if (running_ || !loadedDesign_)
        co_return;
    const BusyGuard working = begin(DesignWork::preview);
    try {
        if (!co_await openDesignPreview(api_, documentDesignPayload(design()), files_.openPdf))
            emit told(u"Не удалось открыть файл"_s, true);
    } catch (const std::exception& failure) {
        report(failure);
    }
}

Task<> DocumentDesignState::resetDesignToDefault()
{
    if (running_ || !loadedDesign_)
        co_return;
    const bool isSure = co_await dialogs_.confirm({
        .title = u"Вернуть оформление по умолчанию?"_s,
        .text = u"Текущие реквизиты, выбранный шаблон и логотип будут убраны из новых КП. Уже выпущенные версии не "
                u"изменятся."_s,
        .confirmText = u"Вернуть"_s,
    });
    if (!isSure || running_)
        co_return;
    const BusyGuard working = begin(DesignWork::reset);
    try {
        const DocumentDesign design =
            co_await written(resetDocumentDesign(api_, loadedDesign_->revision), &DocumentDesign::isDefault);
        draft_ = {};
        logoBytes_.clear();
        adopt(design);
        emit told(u"Восстановлено оформление по умолчанию"_s, false);
    } catch (const std::exception& failure) {
        report(failure);
    }
}

Task<> DocumentDesignState::pickAndUploadLogo()
{
    if (running_ || !loadedDesign_)
        co_return;
    std::optional<PickedFile> file;
    try {
        file = co_await files_.pickLogo();
    } catch (const FileError& failure) {
        emit told(QString::fromUtf8(failure.what()), true);
    }
    if (!file || running_)
        co_return;
    const BusyGuard working = begin(DesignWork::upload);
    try {
        adopt(co_await written(uploadDocumentLogo(api_, file->bytes, loadedDesign_->revision, file->name), hasLogo));
        logoBytes_ = co_await logoOrNothing(api_);
        emit told(u"Логотип загружен"_s, false);
    } catch (const std::exception& failure) {
        report(failure);
    }
}

Task<> DocumentDesignState::removeLogoFromDesign()
{
    if (running_ || !loadedDesign_ || !loadedDesign_->logo)
        co_return;
    const BusyGuard working = begin(DesignWork::removeLogo);
    try {
        adopt(co_await written(deleteDocumentLogo(api_, loadedDesign_->revision), std::not_fn(hasLogo)));
        logoBytes_.clear();
        emit told(u"Логотип удалён из текущего оформления"_s, false);
    } catch (const std::exception& failure) {
        report(failure);
    }
}
