#include "pricing/markup_profile_editor.h"
#include "pricing/markup_profile_requests.h"
#include "pricing/order_pricing_dialog.h"
#include "pricing/pricing_terms_requests.h"
#include "tests/support/screen_driver.h"
#include "tests/support/signed_in_client.h"
#include "tests/support/test_window.h"

#include <gtest/gtest.h>

namespace markup_profiles_section_test {

using namespace Qt::StringLiterals;

namespace {

const QString path = u"/api/order-pricing-profiles"_s;
const QString glassUnits = u"pricing-profile-markup-standard_windows-glass_units"_s;

class MarkupProfilesSectionTest : public testing::Test {
protected:
    void open(ApiClient& member)
    {
        auto* dialog = new OrderPricingDialog(member, orderId);
        answer = dialog->answer();
        showDialog(screen, dialog);
        ASSERT_TRUE(shows(window, u"Розница"_s));
    }
    void chooseFromMenu(const QString& profile, const QString& entry)
    {
        click(window, profile, Qt::RightButton);
        click(window, entry);
    }
    QJsonObject stored(const QString& name) // as the server has it
    {
        const QString productionId = textOf(terms(), u"production_id");
        for (const QJsonObject& profile : finished(fetchPricingProfiles(api, productionId)).profiles)
            if (textOf(profile, u"name") == name)
                return profile;
        return {};
    }
    QJsonObject terms() { return objectOf(finished(fetchPricingTerms(api, orderId)), u"pricing_terms"); }
    static double baseOf(const QJsonObject& profile)
    {
        return numberOf(objectOf(profile, u"markup_terms"), u"default_markup_percent");
    }

    DemoService service;
    SignedInClient api{service}, owner{service, u"owner@rivton.test"_s};
    QString orderId = sampleOrderId(SampleOrder::assemblies);
    QWidget& screen = *new QWidget;
    TestWindow window{&screen};
    QFuture<std::optional<QJsonObject>> answer;
};

} // namespace

TEST_F(MarkupProfilesSectionTest, aChosenProfileMakesTheOrdersPrices)
{
    const auto totals = [](const QJsonObject& all) { return objectOf(objectOf(all, u"preview"), u"pricing_summary"); };
    const QJsonObject before = totals(finished(fetchPricingTerms(api, orderId)));
    open(api);
    EXPECT_FALSE(findShown(window, u"Цены пересчитаются при сохранении"_s));
    click(window, u"Дилеры"_s);
    EXPECT_TRUE(shows(window, u"Цены пересчитаются при сохранении"_s));
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    const QJsonObject after = totals(*answer.result());
    EXPECT_LT(numberOf(after, u"subtotal_before_tax"), numberOf(before, u"subtotal_before_tax"));
    EXPECT_EQ(textOf(objectOf(terms(), u"pricing_profile"), u"name"), u"Дилеры"_s);
    EXPECT_EQ(numberOf(terms(), u"default_markup_percent"), 30);
}

TEST_F(MarkupProfilesSectionTest, aProfileThatWasChangedBackReplacesNoColleaguesMarkups)
{
    open(api);
    click(window, u"Дилеры"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));

    open(api);
    click(window, u"Розница"_s);
    click(window, u"Дилеры"_s);
    const QJsonObject read = objectOf(finished(fetchPricingTerms(owner, orderId)), u"pricing_terms");
    const QJsonObject his = withChanges(read, {.markups = QJsonObject{{u"default_markup_percent"_s, 45}}});
    finished(putPricingTerms(owner, orderId, pricingTermsRequestBody(his), std::nullopt));
    type(window, u"Фиктивная скидка"_s, u"10"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(numberOf(terms(), u"default_markup_percent"), 45);
    EXPECT_EQ(offerDiscountOf(terms()), 10);
}

// Only the order still has it.
TEST_F(MarkupProfilesSectionTest, aDeletedProfileIsKeptAlsoAfterASaveThatArrivesLate)
{
    const QJsonObject dealers = stored(u"Дилеры"_s), retail = stored(u"Розница"_s);
    const auto ownerApplies = [this](const QJsonObject& profile) {
        const QJsonObject read = objectOf(finished(fetchPricingTerms(owner, orderId)), u"pricing_terms");
        const PricingChanges chosen{.profileId = textOf(profile, u"id"), .markups = objectOf(profile, u"markup_terms")};
        finished(putPricingTerms(owner, orderId, pricingTermsRequestBody(withChanges(read, chosen)), std::nullopt));
    };
    ownerApplies(dealers);
    finished(deletePricingProfile(owner, textOf(dealers, u"id")));
    open(api);
    click(window, u"Розница"_s);
    service.answer("PUT", u"/api/orders/"_s + orderId + u"/pricing-terms"_s, 504, {});
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить условия"_s));
    ownerApplies(retail); // as the late one does
    click(window, u"Дилеры"_s);
    click(window, u"Сохранить"_s);
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(numberOf(terms(), u"default_markup_percent"), 30);
}

TEST_F(MarkupProfilesSectionTest, aCopyOfTheOrdersMarkupsIsEditedByGroupsAndDeleted)
{
    open(api);
    click(window, u"Создать профиль наценок"_s);
    EXPECT_NE(findShown(window, u"Мой"_s)->property("text"), u"Мой"_s); // no choice: only the owner may share
    type(window, u"Название профиля"_s, u"  "_s);
    click(window, u"Создать"_s);
    type(window, u"Название профиля"_s, u" Акция "_s);
    click(window, u"Создать"_s);
    ASSERT_TRUE(hides(window, u"Новый профиль наценок"_s));
    EXPECT_EQ(baseOf(stored(u"Акция"_s)), 56.25);

    chooseFromMenu(u"Акция"_s, u"Настроить профиль"_s);
    type(window, u"Базовая наценка профиля"_s, u"12,5"_s);
    EXPECT_FALSE(findShown(window, glassUnits)->isEnabled());
    click(window, u"pricing-profile-default-toggle-glass_units"_s);
    EXPECT_TRUE(shows(window, u"12.50"_s));
    type(window, glassUnits, u"20"_s);
    click(window, u"pricing-profile-default-toggle-glass_units"_s); // and back again: what was typed is still there
    click(window, u"pricing-profile-default-toggle-glass_units"_s);
    click(window, u"Нестандартные окна"_s);
    EXPECT_FALSE(findShown(window, glassUnits));
    press(window, Qt::Key_Escape);
    click(window, u"Вернуться"_s);
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(shows(window, u"Мой · 12.50%"_s));
    const QJsonObject rules = objectOf(objectOf(stored(u"Акция"_s), u"markup_terms"), u"category_rules");
    const QJsonObject standard = objectOf(objectOf(rules, u"standard_windows"), u"rules");
    EXPECT_EQ(objectOf(standard, u"glass_units").value("markup_percent"_L1), 20);
    EXPECT_EQ(objectOf(standard, u"profiles").value("effective_markup_percent"_L1), 12.5);

    chooseFromMenu(u"Акция"_s, u"Удалить"_s);
    EXPECT_TRUE(shows(window, u"Профиль «Акция» будет скрыт из списка."_s));
    click(window, u"Удалить"_s);
    EXPECT_TRUE(hides(window, u"Акция"_s));
    click(window, u"Сохранить"_s); // the order keeps what it got from the profile
    ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    EXPECT_EQ(numberOf(terms(), u"default_markup_percent"), 12.5);
}

// What can't be read would be saved as 0 % and sell at cost.
TEST_F(MarkupProfilesSectionTest, aMarkupThatIsNoNumberIsRefusedAtItsField)
{
    open(owner);
    chooseFromMenu(u"Розница"_s, u"Настроить профиль"_s);
    click(window, u"pricing-profile-default-toggle-glass_units"_s);
    const QString problem = u"Наценка должна быть числом не меньше 0."_s;
    for (const QString& field : {u"Базовая наценка профиля"_s, glassUnits}) {
        for (const QString& typed : {QString(), u"12,5,3"_s, u"1.234,50"_s, u"-30"_s}) {
            type(window, field, typed);
            click(window, u"Нестандартные окна"_s); // where the wrong one may be out of sight
            click(window, u"Сохранить профиль"_s);
            EXPECT_TRUE(shows(window, problem)) << qPrintable(field + u": "_s + typed);
            click(window, u"Стандартные окна"_s);
        }
        type(window, field, u"30"_s);
        EXPECT_FALSE(findShown(window, problem));
    }
    EXPECT_EQ(baseOf(stored(u"Розница"_s)), 56.25);
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_EQ(baseOf(stored(u"Розница"_s)), 30);
}

TEST_F(MarkupProfilesSectionTest, anOrderWithOlderMarkupsSaysSo)
{
    const QJsonObject retail = stored(u"Розница"_s);
    const MarkupProfileForm shown = MarkupProfileForm::of(retail);
    MarkupProfileForm changed = shown;
    changed.groups[{u"standard_windows"_s, u"glass_units"_s}] = {.followsProfile = false, .own = 20};
    const QString told = u"в заказе прежние наценки"_s;
    for (const MarkupProfileForm& now : {shown, changed}) {
        finished(updatePricingProfile(owner, textOf(retail, u"id"), now.requestBody(retail, shown)));
        open(api);
        EXPECT_EQ(findShown(window, told) != nullptr, now != shown);
        if (now != shown)
            click(window, told);
        EXPECT_TRUE(hides(window, told));
        click(window, u"Сохранить"_s);
        ASSERT_TRUE(waitFor([&] { return answer.isFinished(); }));
    }
    const QJsonObject rules = objectOf(objectOf(terms(), u"category_rules"), u"standard_windows");
    EXPECT_EQ(objectOf(objectOf(rules, u"rules"), u"glass_units").value("markup_percent"_L1), 20);
}

TEST_F(MarkupProfilesSectionTest, theOrdersDeletedProfileStaysToGoBackTo)
{
    finished(deletePricingProfile(owner, textOf(stored(u"Розница"_s), u"id")));
    open(api);
    EXPECT_TRUE(shows(window, u"Удалён или личный профиль другого сотрудника"_s));
    click(window, u"Дилеры"_s);
    ASSERT_TRUE(shows(window, u"Цены пересчитаются при сохранении"_s));
    click(window, u"Розница"_s);
    EXPECT_TRUE(hides(window, u"Цены пересчитаются при сохранении"_s));
    press(window, Qt::Key_Escape); // there is nothing to ask about
    EXPECT_TRUE(waitFor([&] { return answer.isFinished(); }));
}

// A refusal, an answer that is lost, and one that is lost together with the look for it: one profile in the end.
TEST_F(MarkupProfilesSectionTest, oneProfileIsMadeWhateverBecomesOfTheAnswers)
{
    open(api);
    click(window, u"Создать профиль наценок"_s);
    type(window, u"Название профиля"_s, u"Розница"_s);
    click(window, u"Создать"_s);
    EXPECT_TRUE(shows(window, u"Профиль «Розница» уже есть"_s));
    type(window, u"Название профиля"_s, u"Акция"_s);
    service.breakOff("POST", path);
    service.answer("GET", path, 503, {});
    click(window, u"Создать"_s);
    EXPECT_TRUE(shows(window, u"Не удалось создать профиль: нет соединения с сервером"_s));
    click(window, u"Создать"_s);
    ASSERT_TRUE(hides(window, u"Новый профиль наценок"_s));
    EXPECT_TRUE(shows(window, u"Акция"_s));
    EXPECT_FALSE(findShown(window, u"Не удалось создать профиль"_s));
    EXPECT_EQ(service.requests("POST", path).size(), 2);

    const QString ownPath = path + u'/' + textOf(stored(u"Акция"_s), u"id");
    chooseFromMenu(u"Акция"_s, u"Настроить профиль"_s);
    type(window, u"Название профиля"_s, u"Акция недели"_s);
    service.answer("GET", path, 503, {});
    click(window, u"Сохранить профиль"_s);
    EXPECT_TRUE(shows(window, u"Не удалось сохранить профиль: ошибка сервера (503)"_s));
    service.breakOff("PUT", ownPath);
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_TRUE(shows(window, u"Акция недели"_s));

    service.breakOff("DELETE", ownPath);
    chooseFromMenu(u"Акция недели"_s, u"Удалить"_s);
    click(window, u"Удалить"_s);
    EXPECT_TRUE(hides(window, u"Акция недели"_s));
}

TEST_F(MarkupProfilesSectionTest, aColleaguesChangeIsShownBeforeItIsReplaced)
{
    open(owner);
    chooseFromMenu(u"Дилеры"_s, u"Настроить профиль"_s);
    const QJsonObject dealers = stored(u"Дилеры"_s);
    const MarkupProfileForm shown = MarkupProfileForm::of(dealers);
    MarkupProfileForm his = shown;
    his.name = u"Дилеры и партнёры"_s;
    his.basePercent = 35;
    finished(updatePricingProfile(owner, textOf(dealers, u"id"), his.requestBody(dealers, shown)));

    type(window, u"Базовая наценка профиля"_s, u"40"_s);
    click(window, u"Сохранить профиль"_s);
    EXPECT_TRUE(shows(window, u"Базовая наценка профиля: 35%, у вас 40%"_s));
    EXPECT_EQ(baseOf(stored(his.name)), 35);
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_EQ(baseOf(stored(his.name)), 40);
}

TEST_F(MarkupProfilesSectionTest, aMarkupThatIsTakenBackAfterALateSaveIsWritten)
{
    open(owner);
    chooseFromMenu(u"Дилеры"_s, u"Настроить профиль"_s);
    const QJsonObject dealers = stored(u"Дилеры"_s);
    const MarkupProfileForm shown = MarkupProfileForm::of(dealers);
    MarkupProfileForm sent = shown;
    sent.basePercent = 60;
    type(window, u"Базовая наценка профиля"_s, u"60"_s);
    service.answer("PUT", path + u'/' + textOf(dealers, u"id"), 504, {});
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(shows(window, u"Не удалось сохранить профиль"_s));
    finished(updatePricingProfile(owner, textOf(dealers, u"id"), sent.requestBody(dealers, shown))); // it arrives

    type(window, u"Базовая наценка профиля"_s, QString::number(*shown.basePercent));
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_EQ(baseOf(stored(u"Дилеры"_s)), shown.basePercent);
}

TEST_F(MarkupProfilesSectionTest, aMarkupThatNobodyTouchedIsNotRounded)
{
    const QJsonObject dealers = stored(u"Дилеры"_s);
    const MarkupProfileForm shown = MarkupProfileForm::of(dealers);
    MarkupProfileForm exact = shown;
    exact.basePercent = 33.3333;
    finished(updatePricingProfile(owner, textOf(dealers, u"id"), exact.requestBody(dealers, shown)));
    open(owner);
    chooseFromMenu(u"Дилеры"_s, u"Настроить профиль"_s);
    type(window, u"Название профиля"_s, u"Партнёры"_s);
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_EQ(baseOf(stored(u"Партнёры"_s)), exact.basePercent);
}

TEST_F(MarkupProfilesSectionTest, aSaveThatNobodyWaitedForArrivesInTheList)
{
    open(api);
    chooseFromMenu(u"Монтажные бригады"_s, u"Настроить профиль"_s);
    type(window, u"Название профиля"_s, u"Свои бригады"_s);
    window.findChild<MarkupProfileEditor*>()->patience = std::chrono::milliseconds(1);
    const auto late = service.hold("PUT", path + u'/' + textOf(stored(u"Монтажные бригады"_s), u"id"));
    click(window, u"Сохранить профиль"_s);
    ASSERT_TRUE(shows(window, u"Это занимает больше времени, чем обычно"_s));
    press(window, Qt::Key_Escape);
    ASSERT_TRUE(hides(window, u"Настроить профиль"_s));
    EXPECT_FALSE(findShown(window, u"Сохраняем профиль..."_s)->isEnabled());
    late->letGo();
    EXPECT_TRUE(shows(window, u"Свои бригады"_s));
    EXPECT_TRUE(shows(window, u"Сохранить"_s));
}

TEST_F(MarkupProfilesSectionTest, theDialogIsOfUseWithoutTheProfiles)
{
    service.answer("GET", path, 503, {});
    showDialog(screen, new OrderPricingDialog(api, orderId));
    ASSERT_TRUE(shows(window, u"Не удалось загрузить профили наценок"_s));
    EXPECT_TRUE(findShown(window, u"Сохранить"_s)->isEnabled());
    click(window, u"Повторить"_s);
    EXPECT_TRUE(shows(window, u"Розница"_s));
    EXPECT_FALSE(findShown(window, u"Повторить"_s));
}

TEST_F(MarkupProfilesSectionTest, anOrderWithoutAProductionHasNoProfiles)
{
    service.answer("GET", u"/api/orders/"_s + orderId + u"/pricing-terms"_s, 200, QJsonObject());
    showDialog(screen, new OrderPricingDialog(api, orderId));
    ASSERT_TRUE(shows(window, u"Профиль наценок"_s));
    EXPECT_FALSE(findShown(window, u"Создать профиль наценок"_s)->isEnabled());
    EXPECT_TRUE(service.requests("GET", path).isEmpty());
}

} // namespace markup_profiles_section_test
