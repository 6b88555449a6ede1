#include "positions/position_saving.h"

#include "construction/edits/module_edits.h"
#include "construction/position_body.h"
#include "construction/position_summary.h"
#include "core/busy.h"
#include "editing/save_readiness.h"
#include "order_data/order_record.h"
#include "order_data/order_requests.h"
#include "order_data/position_save_requests.h"
#include "positions/position_log.h"
#include "positions/position_pictures.h"
#include "positions/save_answers.h"
#include "positions/stored_bars.h"

#include <QPointer>
#include <QtConcurrentRun>

#include <algorithm>

using namespace Qt::StringLiterals;

static constexpr std::chrono::seconds mostWaitForProfile{10};

// Empty when every picture is there that must be.
static QString missingPictureText(const PicturedPosition& pictured)
{
    const auto& [draft, ofWhole, moduleWithout] = pictured;
    if (moduleWithout == draft.activeModule().moduleIndex)
        return u"Не удалось сформировать эскиз Patio. Позиция не сохранена."_s;
    if (moduleWithout)
        return u"Не удалось сформировать эскиз Patio для изделия %1. Сборка не сохранена."_s.arg(*moduleWithout);
    if (draft.isAssembly && ofWhole.isEmpty() && std::ranges::any_of(draft.modules, needsPicture))
        return u"Не удалось сформировать общий эскиз сборки с Patio. Сборка не сохранена."_s;
    return {};
}

// Meant for a thread of its own.
static PicturedPosition capturePictures(PositionDraft draft, PositionDraft opened, PictureOptions active)
{
    QElapsedTimer timer;
    timer.start();
    PicturedPosition pictured = withPictures(draft, opened, active);
    logSaveTiming(draft.isAssembly, "preview_capture", timer);
    return pictured;
}

// Goes on to its end although the page has gone. Then the window tells when it fails.
static Task<QJsonObject> written(ApiClient& api, QPointer<const QObject> page, PositionWrite write, QString orderNumber)
{
    try {
        co_return co_await writePosition(api, write);
    } catch (const std::exception&) {
        if (!page)
            emit api.workLost(
                u"Не удалось сохранить позицию в заказе %1. Откройте заказ и проверьте позицию."_s.arg(orderNumber));
        throw;
    }
}

PositionSaving::PositionSaving(ApiClient& api, Notices& notices, Dialogs& dialogs, PositionInOrder& position)
    : api_(api), notices_(notices), dialogs_(dialogs), position_(position)
{
    const auto begin = [this] {
        const OpenedPosition& opened = position_.opened();
        stored_ = {opened.draft, opened.notes, opened.quantity};
        told_.clear();
        colleaguesText_.clear();
    };
    connect(&position, &PositionInOrder::taken, this, begin);
    begin();
}

Task<> PositionSaving::save(bool isComplete, PictureOptions picture)
{
    if (isAskingToSave_ || isSaving_ || !position_.edited().takeTyped())
        co_return;
    position_.edited().store().endStep();
    {
        const BusyGuard asking = marked(isAskingToSave_);
        if (!co_await prepareSave(isComplete))
            co_return;
    }

    std::optional<SaveFailure> failure;
    std::optional<QJsonObject> answer;
    std::optional<PositionWrite> write;
    notices_.tryAgain();
    try {
        const BusyGuard saving = marked(isSaving_);
        const auto underWay = api_.announceWrite(); // from the pictures on
        co_await findUnansweredSave();
        write = co_await prepareWrite(isComplete, picture);
        if (write) {
            unanswered_.append({*write, content()});
            answer = co_await written(api_, this, *write, orderNumberOf(position_.order()));
        }
    } catch (const std::exception& error) {
        logFailedSave(write.value_or(PositionWrite{.orderId = position_.request().orderId}), error);
        // A line that sends a new position twice answers with the refusal of the second one.
        const bool isPerhapsOurs = position_.request().isNew() && isOrderRevisionConflict(error);
        if (write && !mayHaveArrived(error) && !isPerhapsOurs)
            unanswered_.removeLast();
        failure = failureOf(error);
    }
    if (answer)
        finishPositionSave(*answer, isComplete);
    else if (failure && co_await answerSaveFailure(*failure))
        co_await save(isComplete, std::move(picture));
}

Task<bool> PositionSaving::checkProfileReady()
{
    if (co_await position_.edited().becomeSettled(mostWaitForProfile))
        co_return true;
    qDebug("[constructor] payload is null: profile is not ready for save");
    const QString failure = position_.facts().awaited.failures.value(0);
    notices_.tell(failure.isEmpty()
            ? u"Профиль ещё не готов к сохранению. Подождите пару секунд и повторите."_s
            : failure + u". Позиция не сохранена: нажмите «Повторить подбор» и сохраните её ещё раз."_s,
        TopToastType::warning);
    co_return false;
}

// Asks and tells what stands against saving.
Task<bool> PositionSaving::prepareSave(bool isComplete)
{
    ConstructorStore& store = position_.edited().store();
    if (!co_await checkProfileReady())
        co_return false;
    if (position_.opened().isGuessed
        && !co_await dialogs_.confirm({.title = u"Заменить сохранённый чертёж?"_s,
            .text =
                u"Его не удалось прочитать, и показана конструкция по основным размерам. Если сохранить её, прежний "
                u"чертёж будет потерян."_s,
            .confirmText = u"Заменить чертёж"_s,
            .isDestructive = true}))
        co_return false;
    if (store.draft().isAssembly && !hasSingleSystemAndFinish(store.draft())) {
        co_await applySystemToAssembly();
        co_return false; // the connectors come first
    }
    if (isComplete && !assemblyConnectorsComplete(store.draft())) {
        notices_.tell(u"Нельзя завершить сборку: проверьте черновики изделий и соединители."_s, TopToastType::warning);
        co_return false;
    }
    const QStringList faults = assemblyFaults(store.draft().modules, store.draft().connections);
    if (isComplete && !faults.isEmpty()) {
        notices_.tell(u"Нельзя завершить сборку: "_s + faults.join(u"; "_s), TopToastType::warning);
        co_return false;
    }
    co_return co_await dropLostBars();
}

Task<> PositionSaving::applySystemToAssembly()
{
    const PositionDraft& draft = position_.draft();
    const auto& profiles = draft.construction().profileSnapshot;
    const QString system = profiles ? profiles->label + u", "_s : QString();
    const bool areExtendersLost = std::ranges::any_of(draft.modules, [&draft](const AssemblyModule& module) {
        return module.profileSystemId != draft.activeModule().profileSystemId
            && !module.construction.additionalProfiles.items.isEmpty();
    });
    const bool isWanted = co_await dialogs_.confirm({.title = u"Применить систему ко всей сборке?"_s,
        .text =
            u"В сборной позиции должна быть одна профильная система и отделка. Текущие параметры будут применены ко "
            u"всем изделиям, после чего соединители нужно выбрать заново."_s
            + u" Как у позиции %1: %2."_s.arg(shownModuleNumber(draft.modules, draft.activeModule()))
                  .arg(system + colorWords(draft.construction()))
            + (areExtendersLost ? u" Расширители другой системы будут удалены."_s : QString()),
        .confirmText = u"Применить ко всей сборке"_s});
    if (!isWanted)
        co_return;
    position_.edited().store().editDraft(u"Смена профильной системы сборки"_s,
        [this](const PositionDraft& draft) { return withSystemOfActiveModule(draft, position_.facts().production); });
    notices_.tell(u"Система применена ко всей сборке. Выберите соединители заново."_s, TopToastType::warning);
}

Task<bool> PositionSaving::dropLostBars()
{
    ConstructorStore& store = position_.edited().store();
    const QList<PositionDraft> before{position_.edited().opened(), position_.edited().openedAndSettled()};
    const PositionDraft kept = withoutLostBars(store.draft(), before);
    const QSet<QString> lost = windowsWithoutTheirBars(kept, position_.edited().opened());
    if (kept == store.draft() && mayLoseBars_.contains(lost))
        co_return true;
    const bool isWanted = co_await dialogs_.confirm({.title = u"Удалить раскладку шпросов?"_s,
        .text = u"Изменились размеры, профиль, стеклопакет или геометрия позиции. Сохранённая раскладка будет удалена. "
                u"Применить её заново можно из экрана заказа на компьютере."_s,
        .confirmText = u"Сохранить без шпросов"_s,
        .isDestructive = true});
    if (isWanted)
        mayLoseBars_ = lost;
    if (isWanted && kept != store.draft())
        store.editDraft(u"Удаление раскладки шпросов"_s,
            [&before](const PositionDraft& draft) { return withoutLostBars(draft, before); });
    co_return isWanted;
}

// No answer came to an earlier save, so it may have arrived since. When it has, the next one changes what it made.
Task<bool> PositionSaving::findUnansweredSave()
{
    for (const auto& [write, content] : QList(unanswered_)) {
        const std::optional<QJsonObject> found = co_await findWrittenPosition(api_, write);
        if (!found)
            continue;
        const QList<QJsonObject> modules = objectsOf(listOf(*found, u"modules"));
        const QString id = textOf(*found, u"id");
        position_.moveTo(modules.isEmpty() ? id : QString(), modules.isEmpty() ? QString() : id);
        stored_ = content;
        for (AssemblyModule& module : stored_.draft.modules) {
            const auto there = std::ranges::find(
                modules, module.moduleIndex, [](const QJsonObject& one) { return integerOf(one, u"module_index"); });
            module.orderItemId = there == modules.end() ? QString() : moduleItemIdOf(*there);
        }
        if (modules.isEmpty())
            stored_.draft.modules.first().orderItemId = id;
        unanswered_.clear(); // the order has moved on, so the server refuses the others
        co_return true;
    }
    co_return false;
}

std::optional<int> PositionSaving::revision() const
{
    return api_.revisions().afterOwnWrites(position_.request().orderId, position_.revision());
}

PositionContent PositionSaving::content() const
{
    PositionContent content{position_.draft(), position_.notes(), position_.quantity()};
    for (AssemblyModule& module : content.draft.modules) {
        const AssemblyModule* stored = stored_.draft.moduleWithId(module.id);
        module.orderItemId = stored ? stored->orderItemId : QString();
    }
    return content;
}

// The pictures are most of what is sent, and only a sliding kit is judged by its sketch. Their keys belong to the body.
static QJsonObject withoutPictures(QJsonObject group)
{
    const QString key = u"constructor_preview_data_url"_s;
    group.insert(key, QJsonValue::Null);
    QJsonArray modules;
    for (QJsonObject module : objectsOf(listOf(group, u"modules"))) {
        QJsonObject item = objectOf(module, u"item");
        item.insert(key, QJsonValue::Null);
        module.insert("item"_L1, item);
        modules.append(module);
    }
    group.insert("modules"_L1, modules);
    return group;
}

// Of the only window, with what the page shows beside it.
static QJsonObject singleBody(const PositionInOrder& position, const AssemblyModule& module)
{
    const bool wasAssembly = !position.opened().assemblyGroupId.isEmpty();
    QJsonObject body = positionBody(module.item, module.construction);
    body.insert("quantity"_L1, position.quantity());
    QStringList notes{position.notes().trimmed()};
    if (wasAssembly) { // the field has shown the name of the whole, not the window's own comment
        const QString own = trimmedTextOf(module.item, u"notes");
        notes << own;
        notes.removeDuplicates();
        notes.removeIf([&own](const QString& note) { // "кухня, ручка белая" has the name "кухня" in it
            return note.isEmpty() || note == usualAssemblyName || own.startsWith(note + u", "_s);
        });
    }
    body.insert("notes"_L1, textOrNull(notes.join(u". "_s)));
    body.insert("statics_methodology"_L1, staticsMethodology);
    return body;
}

// Nothing when it must not be sent; then the member was told.
Task<std::optional<PositionWrite>> PositionSaving::prepareWrite(bool isComplete, PictureOptions picture)
{
    if (!co_await checkProfileReady()) // the last change may have called for other profiles
        co_return std::nullopt;
    PositionDraft draft = content().draft;
    const auto pictures = QtConcurrent::run(capturePictures, draft, position_.edited().opened(), picture);
    const bool hasSketches = std::ranges::any_of(draft.modules, needsPicture);
    QString pictureOfWhole;
    if (draft.isAssembly || hasSketches) {
        const PicturedPosition pictured = co_await pictures;
        if (const QString missing = missingPictureText(pictured); !missing.isEmpty()) {
            notices_.tell(missing, TopToastType::error);
            co_return std::nullopt;
        }
        draft = pictured.draft;
        pictureOfWhole = pictured.ofWhole;
    }
    const PositionRequest& place = position_.request();
    PositionWrite write{.orderId = place.orderId,
        .itemId = place.itemId,
        .assemblyGroupId = place.assemblyGroupId,
        .isAssembly = draft.isAssembly,
        .revision = revision(),
        .formerIds = formerIds_};
    // What the field has shown can also be a window's comment: that stays with the window when others are joined to it.
    for (AssemblyModule& module : draft.modules)
        if (const QString own = trimmedTextOf(module.item, u"notes");
            !own.isEmpty() && own == position_.opened().notes.trimmed())
            module.item.insert("notes"_L1, textOrNull(position_.notes().trimmed()));
    if (draft.isAssembly) {
        const AssemblyGroup group{.quantity = position_.quantity(),
            .name = position_.notes(),
            .modules = draft.modules,
            .connections = draft.connections};
        write.body = group.toJson(isComplete, pictureOfWhole);
        if (!co_await runPreflight(hasSketches ? write.body : withoutPictures(write.body), isComplete))
            co_return std::nullopt;
    } else {
        const AssemblyModule& kept = draft.modules.first();
        write.body = singleBody(position_, kept);
        write.picture = pictures;
        if (!write.assemblyGroupId.isEmpty()) {
            write.itemId = kept.orderItemId;
            if (const AssemblyModule* stored = stored_.draft.moduleWithId(kept.id))
                write.keptModuleIndex = stored->moduleIndex;
        }
    }
    co_return write;
}

Task<bool> PositionSaving::runPreflight(QJsonObject group, bool isComplete)
{
    const QJsonObject preview = co_await previewAssemblyGroup(api_, position_.request().orderId, group);
    if (!isComplete || listOf(preview, u"blockers").isEmpty())
        co_return true;
    notices_.tell(assemblyCompletionBlockersText(preview), TopToastType::warning);
    co_return false;
}

void PositionSaving::finishPositionSave(const QJsonObject& answer, bool isComplete)
{
    position_.finish();
    const bool isAssembly = position_.draft().isAssembly;
    const bool isDissolved = !isAssembly && !position_.request().assemblyGroupId.isEmpty();
    QString message = isAssembly && isComplete ? u"Сборная позиция завершена"_s
        : isAssembly                           ? u"Черновик сборной позиции сохранён"_s
        : isDissolved                 ? u"Сборная позиция преобразована в обычную"_s
        : position_.request().isNew() ? u"Позиция добавлена"_s
                                      : u"Позиция обновлена"_s;
    if (const QString notes = textOf(answer, u"notes"); // with the window's own, which the field has not shown
        isDissolved && !notes.isEmpty() && notes != position_.notes().trimmed())
        message += u". Примечание: "_s + notes;
    notices_.tell(message, TopToastType::success);
    const std::optional<int> revision = readRevision(answer);
    emit saved({.revision = revision ? revision : position_.revision(), .positionId = textOf(answer, u"id")});
}

PositionSaving::SaveFailure PositionSaving::failureOf(const std::exception& error)
{
    const bool isUnanswered = dynamic_cast<const UnansweredWrite*>(&error);
    SaveFailure failure{.refusal = orderWriteRefusalOf(error),
        .text = isUnanswered ? QString::fromUtf8(error.what()) : saveErrorMessage(error)};
    const PreviewAnswer& check = position_.facts().answers.status;
    // Nobody saves after a failed check, and one that is still under way may fail as the save did.
    if (!isRefusedByServer(error) && (check.isLoading || !check.error.isEmpty()))
        failure.text += u" Если сохранение недоступно, сначала нажмите «Повторить подбор»."_s;
    // The answer was lost, and the order has changed since, but not by this save: a colleague's stands there.
    const PositionRequest& place = position_.request();
    if (!isUnanswered && mayHaveArrived(error) && !place.isNew() && api_.revisions().of(place.orderId) > revision())
        failure.refusal = OrderWriteRefusal::conflict;
    return failure;
}
