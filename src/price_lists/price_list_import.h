#pragma once

#include "core/state.h"
#include "price_lists/price_columns.h"
#include "price_lists/price_list_requests.h"

// An import in progress.
struct PriceImportDraft {
    std::optional<QJsonObject> uploaded, preview; // what the server answered to the file, and to its columns
    std::optional<QJsonObject> applied; // what it did with the prices
    PriceColumns columns;
    QString unitMode = QStringLiteral("meter"); // in which profiles are priced; or "stick"
    QString stickLength = QStringLiteral("6"); // m, as typed
    QStringList selectedRowIds; // in the order in which they were ticked
};

enum class ImportStep { upload, check, write, withdraw };

QList<QJsonObject> previewRowsOf(const QJsonObject& preview);
QString rowIdText(const QJsonObject& row);
bool isMatchedRow(const QJsonObject& row);

// Brings a supplier's price list into a catalog: the file is uploaded, the member names its columns, the server matches
// its rows, and the ticked ones are written. One step at a time: nothing is written that nobody has seen.
class PriceListImport : public State {
    Q_OBJECT

public:
    explicit PriceListImport(ApiClient& api, QObject* parent = nullptr) : State(parent), api_(api) { }

    // Another one begins with an empty draft, and what is under way for the old one no longer counts.
    void setTarget(const PriceListTarget& target)
    {
        if (target != target_)
            beginAnew(target);
    }
    const PriceListTarget& target() const { return target_; }

    const PriceImportDraft& draft() const { return draft_; }
    // A change of how the list is read takes the preview back: the member has to see what he writes. Ticks alone don't.
    void change(const std::function<void(PriceImportDraft&)>& edit);

    // Each answers whether it was done; else `error` says why.
    Task<bool> upload(PickedFile file);
    Task<bool> check();
    // Writes the ticked rows and answers what the server did, also when the target has changed since. When the answer
    // got lost, `lookAgain` finds out what has happened.
    using LookAgain = std::function<Task<std::optional<QJsonObject>>()>;
    Task<std::optional<QJsonObject>> write(QString action, QJsonObject settings = {}, LookAgain lookAgain = {});

    std::optional<ImportStep> running() const { return running_; }
    const QString& error() const { return error_; }
    void setError(const QString& error);

signals:
    void runningChanged(); // at once

protected:
    void beginAnew(const PriceListTarget& target);
    using Request = std::function<Task<QJsonObject>()>;
    Task<std::optional<QJsonObject>> run(ImportStep step, Request request, LookAgain lookAgain = {});
    ApiClient& api() const { return api_; }

private:
    void dropPreview(); // with its ticks
    void setRunning(std::optional<ImportStep> step);
    QString problemOfColumns() const;
    QJsonObject columnsToCheck() const;
    QStringList rowsToTick(const QJsonObject& preview) const;

    ApiClient& api_;
    PriceListTarget target_;
    PriceImportDraft draft_;
    std::optional<ImportStep> running_;
    QString error_;
    int generation_ = 0; // of the target
};
