#include "specification/hardware/hardware_section.h"

#include "construction/hardware/patio.h"
#include "demo/checks/checks.h"
#include "samples/sample_constructions.h"
#include "samples/sample_parts.h"
#include "specification/hardware/option_controls.h"
#include "tests/support/screen_driver.h"
#include "tests/support/test_window.h"
#include "ui/layouts.h"

#include <gtest/gtest.h>
#include <QTest>
#include <QWindow>

namespace hardware_section_test {

using namespace Qt::StringLiterals;

PositionFacts factsOf(const QString& sample, const QString& systemCode)
{
    Construction construction = sampleConstruction(sample);
    construction.hardwareSelection = HardwareSelection{.systemCode = systemCode};
    PositionFacts facts{.draft = {.modules = {{.construction = construction}}}};
    facts.production.hardwareSystems = {demoHardwareSystems(), u"1"_s};
    facts.production.doorParts = {demoDoorParts(), u"1"_s};
    facts.answers.hardware = {.value = hardwarePreview(construction), .isCurrent = true};
    return facts;
}

class HardwareSectionTest : public testing::Test {
protected:
    HardwareSectionTest()
    {
        columnIn(page, 0)->addWidget(section);
        section->setFixedWidth(316);
    }
    void show(const PositionFacts& facts) { section->show(hardwareSectionModel(facts)); }

    // Texts that their layout gave less height than they need.
    QStringList squeezedTexts() const
    {
        QStringList texts;
        for (const QWidget* part : section->findChildren<QWidget*>())
            if (part->isVisible() && part->hasHeightForWidth() && part->height() < part->heightForWidth(part->width()))
                texts.append(part->property("text").toString());
        texts.removeAll(QString());
        return texts;
    }

    QWidget* page = new QWidget;
    HardwareSection* section = new HardwareSection;
    TestWindow window{page, {400, 1600}};
};

TEST_F(HardwareSectionTest, showsTheKitOfTheSystem)
{
    show(factsOf(u"transom"_s, u"accado-v1"_s));
    EXPECT_TRUE(shows(window, u"ACCADO подобрана"_s));
    show(factsOf(u"transom"_s, u"maco-multi-matic-v1"_s));
    EXPECT_TRUE(shows(window, u"MACO MULTI-MATIC подобрана"_s));
    click(window, u"Состав комплекта MACO MULTI-MATIC"_s);
    EXPECT_TRUE(shows(window, u"Створка 1"_s));
    PositionFacts next = factsOf(u"transom"_s, u"maco-multi-matic-v1"_s);
    next.answers.hardware.value.insert(u"preview_id"_s, 2);
    show(next);
    EXPECT_TRUE(shows(window, u"Створка 1"_s)) << "the next kit leaves the list open";
    EXPECT_TRUE(waitFor([&] { return squeezedTexts().isEmpty(); }, std::chrono::seconds(2)))
        << squeezedTexts().join(u'\n').toStdString();
}

TEST_F(HardwareSectionTest, tellsWhatWasPressed)
{
    QStringList told;
    QObject::connect(section, &HardwareSection::systemChosen, [&](const QString& code) { told << code; });
    QObject::connect(section, &HardwareSection::handlePositionChosen,
        [&](HardwareHandleMode mode) { told << (mode == HardwareHandleMode::kys ? u"kys"_s : u"kyo"_s); });
    QObject::connect(section, &HardwareSection::optionSwitched,
        [&](const HardwareOptionRow& row, bool isOn) { told << row.title + (isOn ? u"+"_s : u"-"_s); });
    show(factsOf(u"tilt-turn"_s, u"accado-v1"_s));
    click(window, u"Фикс. высота"_s);
    click(window, u"Антивзлом"_s);
    click(window, u"constructor-hardware-system"_s);
    click(window, u"Без фурнитуры"_s);
    EXPECT_EQ(told, (QStringList{u"kys"_s, u"Антивзлом+"_s, withoutHardwareCode}));
    QWidget* hidden = findShown(window, u"Скрытые петли"_s);
    ASSERT_TRUE(hidden);
    EXPECT_FALSE(hidden->isEnabled());
    const auto before = std::exchange(HoverHint::delay, std::chrono::milliseconds(20));
    QTest::mouseMove(window.windowHandle(), hidden->mapTo(&window, QPoint(8, 8)));
    EXPECT_TRUE(shows(window, hidden->accessibleDescription()));
    EXPECT_TRUE(hidden->accessibleDescription().startsWith(u"Почему недоступно: В каталоге ACCADO"));
    HoverHint::delay = before;
}

TEST_F(HardwareSectionTest, namesWhatIsStoredAlsoWhenItIsNoLongerOffered)
{
    PositionFacts facts = factsOf(u"tilt-turn"_s, u"accado-v1"_s);
    facts.production.hardwareSystems.get()->removeIf(
        [](const QJsonObject& entry) { return textOf(unwrapHardwareSystem(entry), u"system_code") == "accado-v1"_L1; });
    facts.production.rules = {{.handleModes = {{HardwareHandleMode::kys}, HardwareHandleMode::kys}}, u"1"_s};
    facts.draft.modules[0].construction.hardwareSelection->hingeCoverFinish = u"gold"_s; // not on white profiles
    const HardwareSectionModel model = hardwareSectionModel(facts);
    EXPECT_EQ(model.shownSystem, u"accado-v1"_s);
    show(facts);
    for (const QString& stored : {u"ACCADO"_s, u"По центру"_s, u"Золото"_s})
        EXPECT_TRUE(shows(window, stored + u" · больше не предлагается"_s)) << qPrintable(stored);
    EXPECT_TRUE(shows(window, u"ACCADO подобрана"_s));
}

TEST_F(HardwareSectionTest, whoOnlyLooksIsNotToldToChoose)
{
    PositionFacts facts = factsOf(u"tilt-turn"_s, u"accado-v1"_s);
    facts.answers.hardware = {};
    facts.host.isViewOnly = true;
    show(facts);
    ASSERT_TRUE(shows(window, u"Параметры фурнитуры"_s));
    EXPECT_FALSE(findShown(window, u"ACCADO preview"_s));

    facts.answers.hardware.error = u"сервер не ответил вовремя"_s;
    show(facts);
    EXPECT_TRUE(shows(window, u"ACCADO preview временно недоступен"_s)) << "another try may help";
    facts.answers.hardware.isRefused = true;
    show(facts);
    EXPECT_FALSE(findShown(window, u"ACCADO preview временно недоступен"_s));

    PositionFacts door = factsOf(u"office-door"_s, u"accado-v1"_s);
    door.host.isViewOnly = true;
    door.production.doorParts.fail(u"сервер не ответил вовремя"_s);
    show(door);
    EXPECT_TRUE(shows(window, u"Фурнитура двери"_s));
    EXPECT_FALSE(findShown(window, u"Повторить"_s)) << "what was chosen is there without the list";
}

TEST_F(HardwareSectionTest, offersAnotherTryWhereSomethingFailed)
{
    PositionFacts facts = factsOf(u"tilt-turn"_s, u"accado-v1"_s);
    facts.answers.hardware.error = u"сервер не ответил вовремя"_s;
    int retries = 0;
    QObject::connect(section, &HardwareSection::retryRequested, [&] { ++retries; });
    show(facts);
    EXPECT_TRUE(shows(window, u"ACCADO preview временно недоступен"_s));
    const QWidget* again = findShown(window, u"Повторить подбор"_s);
    ASSERT_TRUE(again);
    EXPECT_TRUE(waitFor([&] { return again->height() == again->sizeHint().height(); })); // everything has its place
    EXPECT_LT(again->parentWidget()->height(), 150); // no part takes what is free
    click(window, u"Повторить подбор"_s);
    EXPECT_EQ(retries, 1);
}

TEST_F(HardwareSectionTest, hasNothingToSayAboutFixedWindows)
{
    show(factsOf(u"fixed"_s, u"accado-v1"_s));
    EXPECT_TRUE(shows(window, u"В конструкции нет открывающихся створок"_s));
    EXPECT_TRUE(hides(window, u"Система фурнитуры"_s));
    PositionFacts without = factsOf(u"tilt-turn"_s, u"accado-v1"_s);
    without.draft.modules[0].construction.hardwareApplicability = ConfigApplicability::notApplicable;
    show(without);
    EXPECT_TRUE(shows(window, u"Фурнитура исключена осознанно"_s));
    EXPECT_TRUE(hides(window, u"Параметры фурнитуры"_s));
}

TEST_F(HardwareSectionTest, keepsASlidingKitThatNoLongerFits)
{
    PositionFacts facts = factsOf(u"patio-slider"_s, u"accado-v1"_s);
    EXPECT_FALSE(patioKitOf(facts).isOffered);
    const PatioCandidate candidate = *detectPatioCandidate(facts.construction());
    facts.answers.applicability = {
        .value = {{u"patio_slide"_s,
            QJsonObject{{u"available"_s, true}, {u"target_pane_id"_s, candidate.targetPaneId},
                {u"geometry_key"_s, candidate.geometryKey}}}},
        .isCurrent = true};
    EXPECT_TRUE(patioKitOf(facts).isOffered && patioKitOf(facts).isAvailable);
    PositionFacts meanwhile = facts; // an option was switched: its card stays, and what stands below it
    meanwhile.answers.applicability.isCurrent = false;
    meanwhile.answers.applicability.isForTheseSashes = meanwhile.answers.applicability.isLoading = true;
    EXPECT_TRUE(patioKitOf(meanwhile).isOffered && patioKitOf(meanwhile).isAvailable);
    facts.draft.modules[0].construction.hardwareSelection->overlaySelections = {{.systemCode = u"patio-generic-v1"_s}};
    facts.answers.applicability.isCurrent = false;
    EXPECT_EQ(patioKitOf(facts).message, u"Комплект Patio сейчас недоступен. Выбор сохранён, его можно отключить."_s);
    bool isOn = true;
    QObject::connect(section, &HardwareSection::patioSwitched, [&](bool isNowOn) { isOn = isNowOn; });
    show(facts);
    click(window, u"constructor-patio-slide-checkbox"_s);
    EXPECT_FALSE(isOn);
}

} // namespace hardware_section_test
