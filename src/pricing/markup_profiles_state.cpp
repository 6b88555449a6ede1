#include "pricing/markup_profiles_state.h"

#include "api/lost_answer.h"
#include "pricing/markup_profile_requests.h"

#include <algorithm>

using namespace Qt::StringLiterals;

static QStringList idsOf(const QList<QJsonObject>& profiles)
{
    QStringList ids;
    for (const QJsonObject& profile : profiles)
        ids << textOf(profile, u"id");
    return ids;
}

Task<> MarkupProfilesState::load()
{
    errorText_.clear();
    const BusyGuard loading = marked(isLoading_);
    try {
        co_await readProfiles();
    } catch (const std::exception& failure) {
        errorText_ = wordsOfFailure(failure, u"Не удалось загрузить профили наценок"_s);
    }
}

Task<> MarkupProfilesState::readProfiles()
{
    PricingProfiles answer;
    if (hasProduction())
        answer = co_await fetchPricingProfiles(api_, order_.productionId());
    profiles_ = answer.profiles;
    mayCreateShared_ = answer.canCreateShared;
    isLoaded_ = true;
}

QJsonObject MarkupProfilesState::profile(const QString& id) const
{
    const qsizetype place = idsOf(profiles_).indexOf(id);
    return place < 0 ? QJsonObject() : profiles_[place];
}

QJsonObject MarkupProfilesState::unlistedProfile() const
{
    const QJsonObject saved = order_.savedProfile();
    const QString id = textOf(saved, u"id");
    return isLoaded_ && !id.isEmpty() && profile(id).isEmpty() ? saved : QJsonObject();
}

void MarkupProfilesState::chooseMarkupProfile(const QString& id)
{
    if (id == textOf(unlistedProfile(), u"id"))
        order_.keepSavedProfile();
    else
        order_.applyProfile(profile(id));
}

void MarkupProfilesState::forgetError()
{
    errorText_.clear();
    touch();
}

BusyGuard MarkupProfilesState::beginWrite()
{
    forgetError();
    return marked(isBusy_);
}

Task<bool> MarkupProfilesState::readAgain(QString failureWords)
{
    try {
        co_await readProfiles();
        co_return true;
    } catch (const std::exception& failure) {
        if (errorText_.isEmpty())
            errorText_ = wordsOfFailure(failure, failureWords);
    }
    co_return false;
}

Task<bool> MarkupProfilesState::createMarkupProfile(NewMarkupProfile wanted)
{
    if (isBusy_ || !hasProduction())
        co_return false;
    const BusyGuard writing = beginWrite();
    const QString notCreated = u"Не удалось создать профиль"_s;
    const QStringList known = idsOf(profiles_);
    if (isNewOneUnanswered_) {
        if (!co_await readAgain(notCreated))
            co_return false;
        isNewOneUnanswered_ = false;
        if (chooseNewOne(known, wanted))
            co_return true;
    }
    QJsonObject body = order_.markupTerms();
    body.insert("production_id"_L1, order_.productionId());
    body.insert("name"_L1, wanted.name);
    body.insert("scope"_L1, wanted.scope);
    try {
        const QJsonObject created = co_await createPricingProfile(api_, body);
        upsertMarkupProfile(profiles_, created);
        order_.chooseProfile(textOf(created, u"id"));
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOfFailure(failure, notCreated);
        if (!mayHaveArrived(failure))
            co_return false;
    }
    isNewOneUnanswered_ = !co_await readAgain(notCreated);
    co_return !isNewOneUnanswered_ && chooseNewOne(known, wanted);
}

bool MarkupProfilesState::chooseNewOne(const QStringList& known, const NewMarkupProfile& wanted)
{
    const auto made = std::ranges::find_if(profiles_, [&](const QJsonObject& profile) {
        return !known.contains(textOf(profile, u"id")) && textOf(profile, u"name") == wanted.name
            && textOf(profile, u"scope") == wanted.scope;
    });
    if (made == profiles_.end())
        return false;
    errorText_.clear();
    order_.chooseProfile(textOf(*made, u"id"));
    return true;
}

Task<bool> MarkupProfilesState::saveEditedMarkupProfile(QString id, MarkupProfileForm shown, MarkupProfileForm form)
{
    if (isBusy_)
        co_return false;
    const BusyGuard writing = beginWrite();
    const QString notSaved = u"Не удалось сохранить профиль"_s;
    const QString seen = colleaguesText(id, shown, form);
    if (!co_await readAgain(notSaved)) // the server takes every write, also one over a colleague's
        co_return false;
    const QJsonObject now = profile(id);
    if (now.isEmpty()) {
        errorText_ = u"Этот профиль уже удалён"_s;
        co_return false;
    }
    const QString his = colleaguesText(id, shown, form);
    const bool isOurs = MarkupProfileForm::of(now) == std::exchange(unansweredSave_, {});
    if (!isOurs && !his.isEmpty() && his != seen)
        co_return false;
    const QJsonObject body = form.requestBody(now, shown);
    try {
        takeSaved(co_await updatePricingProfile(api_, id, body));
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOfFailure(failure, notSaved);
        if (!mayHaveArrived(failure))
            co_return false;
    }
    const auto wanted = MarkupProfileForm::of({{u"name"_s, body.value("name"_L1)}, {u"markup_terms"_s, body}});
    if (!co_await readAgain(notSaved))
        unansweredSave_ = wanted;
    if (unansweredSave_ || MarkupProfileForm::of(profile(id)) != wanted)
        co_return false;
    errorText_.clear();
    takeSaved(profile(id));
    co_return true;
}

QString MarkupProfilesState::colleaguesText(
    const QString& id, const MarkupProfileForm& shown, const MarkupProfileForm& form) const
{
    const QJsonObject now = profile(id);
    return now.isEmpty() ? QString() : form.replacedIn(now, shown);
}

// An order that has the profile follows it while its dialog is open.
void MarkupProfilesState::takeSaved(const QJsonObject& profile)
{
    upsertMarkupProfile(profiles_, profile);
    if (textOf(profile, u"id") == chosenId())
        order_.applyProfile(profile);
}

Task<> MarkupProfilesState::deleteMarkupProfile(QString id)
{
    if (isBusy_)
        co_return;
    const BusyGuard writing = beginWrite();
    const QString notDeleted = u"Не удалось удалить профиль"_s;
    errorText_ = co_await whyNotDone(*this, deletePricingProfile(api_, id),
        {.whatFailed = notDeleted,
            .readAgain = [this, notDeleted] { return readAgain(notDeleted); },
            .isSeen = [this, id] { return profile(id).isEmpty(); }});
    if (errorText_.isEmpty())
        dropProfile(id);
}

void MarkupProfilesState::dropProfile(const QString& id)
{
    profiles_.removeIf([&id](const QJsonObject& profile) { return textOf(profile, u"id") == id; });
}
