#include "api/client_diagnostics.h"

#include "api/error_stack.h"
#include "api/platform/error_place.h"
#include "api/session_controller.h"
#include "core/busy.h"
#include "core/text.h"
#include "core/toolkit_error.h"

#include <QRegularExpression>
#include <QSysInfo>

using namespace Qt::StringLiterals;

namespace {

constexpr int mostEvents = 20;
constexpr int mostFrames = 80;
const QString toolkitModuleName = u"qt"_s;

QString classOf(const std::exception_ptr& error)
{
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& failure) {
        return readableNameOf(typeid(failure));
    } catch (...) {
        return {};
    }
}

QJsonObject reportOf(const DiagnosticEvent& event)
{
    QJsonObject report{{u"module"_s, event.module}, {u"error_class"_s, event.errorClass},
        {u"stack_frames"_s, QJsonArray::fromStringList(event.stackFrames)}};
    if (const QString system = QSysInfo::prettyProductName().trimmed(); !system.isEmpty())
        report.insert("os_version"_L1, system);
    return report;
}

} // namespace

ClientDiagnostics::ClientDiagnostics(ApiClient& api, SessionController& session) : api_(api)
{
    onUnhandledError = [this](const std::exception_ptr& error) { recordClientError(error); };
    reportToolkitError = [this](const std::exception_ptr& error) { recordClientError(error, toolkitModuleName); };
    connect(&session, &SessionController::changed, this, [this, &session] {
        if (session.state().isAuthenticated && !session.state().isLoading)
            flushClientDiagnostics();
    });
}

ClientDiagnostics::~ClientDiagnostics()
{
    onUnhandledError = {};
    reportToolkitError = {};
}

void ClientDiagnostics::recordClientError(const std::exception_ptr& error, const QString& module)
{
    if (events_.size() == mostEvents) {
        events_.removeFirst();
        ++dropped_;
    }
    events_.append({.module = cleanDiagnosticName(module, toolkitModuleName),
        .errorClass = cleanDiagnosticName(classOf(error), u"Error"_s),
        .stackFrames = redactStackLines(stackOf(error))});
    flushClientDiagnostics();
}

Task<> ClientDiagnostics::flushClientDiagnostics()
{
    if (isSending_)
        co_return;
    isSending_ = true;
    const BusyGuard sending(this, [this] { isSending_ = false; });
    while (!events_.isEmpty() && api_.hasToken()) {
        const int dropped = dropped_;
        try {
            api_.checkApiResponse(co_await api_.send({.method = "POST",
                .path = u"/api/client-diagnostics/events"_s,
                .headers = api_.sessionHeaders(),
                .body = encodeJson(reportOf(events_.first())),
                .isMembersWork = false}));
        } catch (const std::exception&) {
            co_return; // an error about errors would never end
        }
        if (dropped == dropped_)
            events_.removeFirst();
    }
}

QString cleanDiagnosticName(const QString& name, const QString& fallback)
{
    static const QRegularExpression others(u"[^A-Za-z0-9_.-]"_s);
    const QString cleaned = QString(name).remove(others).left(128);
    return cleaned.isEmpty() ? fallback : cleaned;
}

QString redactStackLine(QString line)
{
    constexpr auto anyCase = QRegularExpression::CaseInsensitiveOption;
    static const QRegularExpression windowsHome(u"([A-Z]:\\\\Users\\\\)[^\\\\]+"_s, anyCase); // names may have spaces
    static const QRegularExpression otherHome(u"(/(?:Users|home)/)[^/\\s]+"_s);
    static const QRegularExpression email(u"\\b[A-Z0-9._%+-]+@[A-Z0-9.-]+\\.[A-Z]{2,}\\b"_s, anyCase);
    static const QRegularExpression token(u"\\bbearer\\s+[A-Za-z0-9._~+/=-]+"_s, anyCase);
    line.replace(windowsHome, u"\\1<user>"_s);
    line.replace(otherHome, u"\\1<user>"_s);
    line.replace(email, u"<email>"_s);
    line.replace(token, u"Bearer <redacted>"_s);
    return line.section(u'?', 0, 0).trimmed().left(256); // what follows is a query
}

QStringList redactStackLines(const QStringList& stack)
{
    QStringList lines;
    for (const QString& line : stack)
        if (isNonBlank(line) && lines.size() < mostFrames)
            lines.append(redactStackLine(line));
    return lines;
}
