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

bool MarkupProfilesState::hasOlderMarkups() const
{
    const auto formOf = [](const QJsonObject& markups) {
        return MarkupProfileForm::of({{u"markup_terms"_s, markups}}); // 35 and "35.00" are one markup
    };
    const QJsonObject now = objectOf(profile(chosenId()), u"markup_terms");
    return !now.isEmpty() && formOf(now) != formOf(order_.markupTerms());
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
    colleaguesText_.clear();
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

static Task<QList<QJsonObject>> profilesOf(ApiClient& api, QString productionId)
{
    co_return (co_await fetchPricingProfiles(api, productionId)).profiles;
}

std::shared_ptr<RecordCreation> MarkupProfilesState::newMarkupProfile() const
{
    const auto isMade = [](const QJsonObject& there, const QJsonObject& sent) {
        return textOf(there, u"name") == textOf(sent, u"name") && textOf(there, u"scope") == textOf(sent, u"scope");
    };
    return std::make_shared<RecordCreation>(
        RecordCreation{.create = [&api = api_](const QJsonObject& body) { return createPricingProfile(api, body); },
            .read = [&api = api_, production = order_.productionId()] { return profilesOf(api, production); },
            .before = profiles_,
            .isMade = isMade});
}

Task<bool> MarkupProfilesState::createMarkupProfile(std::shared_ptr<RecordCreation> creation, NewMarkupProfile wanted)
{
    if (isBusy_ || !hasProduction())
        co_return false;
    const BusyGuard writing = beginWrite();
    QJsonObject body = order_.markupTerms();
    body.insert("production_id"_L1, order_.productionId());
    body.insert("name"_L1, wanted.name);
    body.insert("scope"_L1, wanted.scope);
    try {
        const QJsonObject created = co_await createOnce(api_, creation, body);
        upsertMarkupProfile(profiles_, created);
        order_.chooseProfile(textOf(created, u"id"));
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOfFailure(failure, u"Не удалось создать профиль"_s);
    }
    co_return false;
}

static Task<std::optional<QJsonObject>> profileSavedAs(
    ApiClient& api, QString productionId, QString id, MarkupProfileForm wanted)
{
    for (const QJsonObject& profile : co_await profilesOf(api, productionId))
        if (textOf(profile, u"id") == id && MarkupProfileForm::of(profile) == wanted)
            co_return profile;
    co_return std::nullopt;
}

// What the member has typed and changed back is his decision, too, over what he knows to stand there.
static MarkupProfileForm withDecided(
    MarkupProfileForm shown, const QList<MarkupProfileForm>& typed, const MarkupProfileForm& there)
{
    const MarkupProfileForm opened = shown;
    for (const MarkupProfileForm& form : typed) {
        if (form.name != opened.name)
            shown.name = there.name;
        if (form.basePercent != opened.basePercent)
            shown.basePercent = there.basePercent;
        for (auto group = form.groups.begin(); group != form.groups.end(); ++group)
            if (*group != opened.groups.value(group.key()))
                shown.groups.insert(group.key(), there.groups.value(group.key()));
    }
    return shown;
}

Task<bool> MarkupProfilesState::saveEditedMarkupProfile(QString id, MarkupProfileForm shown, MarkupProfileForm form)
{
    if (isBusy_)
        co_return false;
    const BusyGuard writing = beginWrite();
    const QString notSaved = u"Не удалось сохранить профиль"_s;
    if (!co_await readAgain(notSaved)) // the server takes every write, also one over a colleague's
        co_return false;
    const QJsonObject now = profile(id);
    if (now.isEmpty()) {
        errorText_ = u"Этот профиль уже удалён"_s;
        co_return false;
    }
    const MarkupProfileForm there = MarkupProfileForm::of(now);
    if (known_.contains(there))
        shown = withDecided(shown, typed_.value(id), there);
    typed_[id].append(form);
    const QString replaced = form.replacedIn(now, shown);
    if (!replaced.isEmpty() && !known_.contains(there)) {
        known_.append(there);
        colleaguesText_ = replaced;
        co_return false;
    }
    const QJsonObject body = form.requestBody(now, shown);
    const auto wanted = MarkupProfileForm::of({{u"name"_s, body.value("name"_L1)}, {u"markup_terms"_s, body}});
    known_.append(wanted); // also when its answer never comes
    const auto find = [&api = api_, production = order_.productionId(), id, wanted] {
        return profileSavedAs(api, production, id, wanted);
    };
    try {
        takeSaved(co_await answerOrFound(api_, updatePricingProfile(api_, id, body), find));
        typed_.remove(id);
        co_return true;
    } catch (const std::exception& failure) {
        errorText_ = wordsOfFailure(failure, notSaved);
    }
    co_return false;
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
