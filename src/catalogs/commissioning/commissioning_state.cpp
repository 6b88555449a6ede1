/*
 * Holds one hardware system's onboarding from loading through choosing to saving. The server's
 * object and the member's changes are kept apart in `commissioning_`: a load replaces the first,
 * the maker's `decided` alters the second, and settle builds the sections from both. save reads
 * the server once more, lets adopt look for a colleague's conflicting decisions, and only then
 * writes what the maker's `body` gives.
 */
#include "catalogs/commissioning/commissioning_state.h"

#include "catalog_data/changed_record.h"
#include "catalogs/commissioning/hardware_onboarding.h"

#include <algorithm>

using namespace Qt::StringLiterals;

// The id is taken from the entry itself, otherwise from its nested `hardware_system`. `maker_`
// refers to one of the constant makers, so nothing here owns it.
CommissioningState::CommissioningState(
    ApiClient& api, Notices& notices, const QString& productionId, const QJsonObject& entry)
    : api_(api), notices_(notices), productionId_(productionId),
      hardwareSystemId_(
          textOr(entry.value("hardware_system_id"_L1), textOf(objectOf(entry, u"hardware_system"), u"id"))),
      maker_(makerOf(textOf(objectOf(entry, u"hardware_system"), u"system_code")))
{
}

QList<HardwareBranchStatus> CommissioningState::branches() const
{
    // A maker without a readiness text has no branches whatever the server sends, and so settle
    // adds no readiness section for it.
    return maker_.readinessText.isEmpty() ? QList<HardwareBranchStatus>()
                                          : branchStatusesOf(commissioning_.onboarding, maker_.shortName);
}

bool CommissioningState::hasUnsavedChoices() const
{
    // Compares what would be sent with and without the member's changes. Choosing another option
    // and then going back to the server's one therefore leaves nothing unsaved, although `changes`
    // may still hold the key.
    return hasLoaded_ && maker_.body(commissioning_) != maker_.body({.onboarding = commissioning_.onboarding});
}

void CommissioningState::settle()
{
    // Sections stay empty until a load has succeeded; the dialog hides its step and save buttons
    // by that.
    if (!hasLoaded_)
        return;
    sections_ = {priceListSection()};
    if (!branches().isEmpty())
        sections_.append(readinessSection());
    sections_ += maker_.sections(commissioning_);
}

OnboardingSection CommissioningState::priceListSection() const
{
    // The optional equals false only when it holds false. As long as the panel has reported
    // nothing, a missing price list does not ask for attention.
    return {.key = priceListKey,
        .title = u"Прайс"_s,
        .description = u"Прайс поставщика и рабочий ассортимент %1."_s.arg(maker_.name),
        .icon = u"receipt"_s,
        .needsAttention = !maker_.priceListGap.isEmpty() || isPriceListAttached_ == false};
}

OnboardingSection CommissioningState::readinessSection() const
{
    return {.key = readinessKey,
        .title = u"Готовность"_s,
        .description = maker_.readinessText,
        .icon = u"playlist_add_check"_s,
        .heading = u"Готовность веток "_s + maker_.shortName,
        .needsAttention = std::ranges::any_of(branches(), [](const HardwareBranchStatus& branch) {
            return onboardingBranchStatusText(branch.status).needsAttention;
        })};
}

Task<> CommissioningState::load()
{
    touch();
    const int load = co_await load_.begin(api_);
    QString error;
    QJsonObject onboarding;
    try {
        onboarding = co_await getHardwareOnboarding(api_, productionId_, hardwareSystemId_);
    } catch (const std::exception& failure) {
        error = failureText(failure);
    }
    // The number from begin stands for this load. When end turns it down, both its answer and its
    // error are dropped.
    if (!load_.end(load, error))
        co_return;
    if (error.isEmpty()) {
        commissioning_.onboarding = onboarding;
        hasLoaded_ = true;
    } else if (hasLoaded_) {
        notices_.tell(u"Не удалось обновить настройки %1: %2"_s.arg(maker_.name, error), TopToastType::error);
    }
    // Only a failure before anything has loaded fills this text. Later ones leave the old
    // onboarding in place and are told as a notice.
    errorText_ = hasLoaded_ ? QString() : maker_.failedLoadText + error;
    touch();
}

void CommissioningState::priceListChanged()
{
    // The price list is on the server even if the member saves no choice, so closing the dialog
    // has to answer true from now on.
    isServerChanged_ = true;
    load();
}

void CommissioningState::setPriceListAttached(bool isAttached)
{
    isPriceListAttached_ = isAttached;
    touch();
}

void CommissioningState::decide(const QString& rowKey, const QString& value)
{
    commissioning_ = maker_.decided(commissioning_, rowKey, value);
    touch();
}

// Goes through the maker's sections, so decisions are compared as they are shown, after fallbacks,
// and not as raw JSON. Rows with the same key leave one entry, the last.
static QHash<QString, OnboardingRow> decisionsOf(const HardwareMaker& maker, const Commissioning& commissioning)
{
    QHash<QString, OnboardingRow> decisions;
    for (const OnboardingSection& section : maker.sections(commissioning))
        for (const OnboardingRow& row : section.rows)
            decisions.insert(row.key, row);
    return decisions;
}

// A tick has no options and is put in words here. The digits of a number row match no option and
// stand as they are.
static QString readable(const OnboardingRow& decision)
{
    if (decision.kind == RowKind::tick)
        return decision.value.isEmpty() ? u"нет"_s : u"да"_s;
    const auto option = std::ranges::find(decision.options, decision.value, &DecisionOption::code);
    return option == decision.options.end() ? decision.value : option->text;
}

// The member's choices lie over what the server has by now, so a colleague's others stay. Where a colleague has decided
// otherwise since, it throws his decisions once, in words.
void CommissioningState::adopt(const QJsonObject& latest)
{
    // Has to be read before the onboarding is replaced: it is what the server said when the member
    // made his choices.
    const auto before = decisionsOf(maker_, {.onboarding = commissioning_.onboarding});
    // Replaced even if a conflict is thrown below. The next save then takes the colleague's value
    // as `before`, so the member's choice goes through unless the server has changed again.
    commissioning_.onboarding = latest;
    touch();
    const auto own = decisionsOf(maker_, commissioning_);
    QMap<QString, QString> theirs; // by their rows, so that they are told in one order
    // With A from the server before, B chosen here and C there now, C differs from both and is a
    // conflict. If the colleague chose B too, or the member left the row alone so that his own
    // reading is C as well, nothing is told.
    for (const OnboardingRow& row : decisionsOf(maker_, {.onboarding = latest}))
        if (row.value != before[row.key].value && row.value != own[row.key].value)
            theirs.insert(row.key,
                replacedText((row.heading.isEmpty() ? QString() : row.heading + u", "_s) + row.label, readable(row),
                    readable(own[row.key])));
    if (!theirs.isEmpty())
        throw std::runtime_error(textOfConflict(theirs.values()).toStdString());
}

Task<bool> CommissioningState::save()
{
    if (isSaving_)
        co_return false;
    const BusyGuard saving = marked(isSaving_);
    const auto underWay = api_.announceWrite(); // from the reading on
    try {
        adopt(co_await getHardwareOnboarding(api_, productionId_, hardwareSystemId_));
        // Marked only after the reading and the check for conflicts, because until then no choice
        // is on its way to the server.
        const BusyGuard writing = marked(isWriting_);
        co_await putHardwareOnboarding(api_, productionId_, hardwareSystemId_, maker_.body(commissioning_));
    } catch (const ApiException& refusal) {
        // The flag is only ever raised: a refusal that did not arrive must not clear what an
        // earlier price list or save has set.
        isServerChanged_ |= mayHaveArrived(refusal);
        notices_.tell(
            refusal.hasServersWords ? refusal.message : maker_.failedText + refusal.message, TopToastType::error);
        co_return false;
    } catch (const std::exception& failure) {
        // The conflict thrown by adopt ends here, too. Nothing was written then, but the server
        // holds newer decisions than the opener knows.
        isServerChanged_ = true;
        notices_.tell(maker_.failedText + failureText(failure), TopToastType::error);
        co_return false;
    }
    isServerChanged_ = true;
    notices_.tell(maker_.savedText, TopToastType::success);
    co_return true;
}
