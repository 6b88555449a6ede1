#include "assistant/draft_view/core_status.h"
#include "assistant/draft_view/draft_preview_notes.h"
#include "assistant/draft_view/draft_sources.h"
#include "assistant/draft_view/draft_summary.h"
#include "assistant/draft_view/workspace_info.h"

#include <gtest/gtest.h>

namespace draft_texts_test {

using namespace Qt::StringLiterals;

TEST(CoreStatusTest, saysWhatIsOpenInTheRightPlural)
{
    const auto open = [](int count) { return QStringList(count, u"?"_s); };
    const struct {
        CoreStatusFacts facts;
        QString text;
        QColor UiColors::*color;
    } cases[] = {
        {{}, u"проверено"_s, &UiColors::main},
        {{.open = open(1)}, u"1 уточнение"_s, &UiColors::attention},
        {{.open = open(22)}, u"22 уточнения"_s, &UiColors::attention},
        {{.open = open(11)}, u"11 уточнений"_s, &UiColors::attention},
        {{.isPreliminary = true}, u"предварительно · проверено"_s, &UiColors::main},
        {{.isChecking = true, .isPreliminary = true}, u"предварительно · проверяет"_s, &UiColors::main},
        {{.hasFailed = true, .isPreliminary = true}, u"ошибка"_s, &UiColors::error},
        {{.isChecking = true, .hasFailed = true}, u"проверяет"_s, &UiColors::error},
    };
    for (const auto& [facts, text, color] : cases) {
        EXPECT_EQ(coreStatusText(facts), text);
        EXPECT_EQ(coreStatusColor(facts), color) << text.toStdString();
    }
}

TEST(DraftSummaryTest, tellsTheSchemeAndWhatIsOnlyAssumed)
{
    const AiIntentSection fixed{.openingType = u"fixed"_s}, turn{.openingType = u"turn"_s}, unknown;
    const struct {
        AiProductIntent intent;
        QString scheme;
        int notes;
    } cases[] = {
        {{}, u"Нужно уточнить"_s, 0},
        {{.sections = {fixed}}, u"Одна секция"_s, 0},
        {{.sections = {turn}}, u"Одна секция"_s, 1},
        {{.splitDirection = u"vertical"_s, .equalSections = false, .sections = {fixed, fixed, fixed}},
            u"Секции рядом · 3 секц."_s, 1},
        {{.splitDirection = u"horizontal"_s, .equalSections = true, .sections = {fixed, unknown}},
            u"Секции одна над другой · 2 секц. · равное деление"_s, 1},
        {{.sections = {fixed, fixed}}, u"Направление нужно уточнить · 2 секц."_s, 0},
    };
    for (const auto& [intent, scheme, notes] : cases) {
        EXPECT_EQ(draftSchemeText(intent), scheme);
        EXPECT_EQ(draftPreviewNotes({.intent = intent}).size(), notes) << scheme.toStdString();
    }
}

TEST(DraftSourcesTest, namesParametersAndShortensWhatWasSaid)
{
    EXPECT_EQ(parameterLabel(u"width_mm"_s), u"Ширина"_s);
    EXPECT_EQ(parameterLabel(u"sections[0].handle_side"_s), u"Сторона ручки секции 1"_s);
    EXPECT_EQ(parameterLabel(u"hardware_microvent"_s), u"Параметр изделия"_s);
    EXPECT_EQ(sourceExcerpt(u"  окно \n 1300 "_s), u"окно 1300"_s);
    EXPECT_EQ(sourceExcerpt(QString(140, u'а')), QString(140, u'а'));
    EXPECT_EQ(sourceExcerpt(QString(141, u'а')), QString(137, u'а') + u'…');
}

TEST(WorkspaceInfoTest, prefersWhatCoreAnsweredOverWhatItConfirmed)
{
    AiWorkspaceReplaceResponse confirmed;
    confirmed.summary = {
        .widthMm = 1300, .heightMm = 1400, .profileLabel = u" grain  prestige 70"_s, .openingCount = 2};
    confirmed.readiness.status = u"review"_s;
    const WorkspaceInfo before = workspaceInfoOf(confirmed, {});
    EXPECT_EQ(before.construction, QString());
    EXPECT_EQ(before.scheme, u"Уточняется Core"_s);
    EXPECT_EQ(before.openings, u"2"_s);
    EXPECT_EQ(before.profile.initials, u"GP"_s);
    EXPECT_EQ(before.readiness, u"Требует проверки Core"_s);
    EXPECT_FALSE(before.isHardwareKnown);

    AiWorkspaceReadResponse answer;
    answer.summary.openings = {{.label = u"Поворотная"_s, .handleSide = u"left"_s}, {.label = u"Глухая"_s}};
    answer.summary.hardware = {.status = u"selected"_s, .code = u"MM"_s, .label = u"Maco"_s};
    answer.summary.hardware.logo = AiCatalogLogo{u"hardware_maco"_s};
    answer.summary.readiness.status = u"ready"_s;
    const WorkspaceInfo after = workspaceInfoOf(confirmed, answer);
    EXPECT_EQ(after.openings, u"Поворотная (ручка слева), Глухая"_s);
    EXPECT_EQ(after.hardware.text, u"Maco • MM"_s);
    EXPECT_EQ(after.hardware.logo, Brand::maco);
    EXPECT_EQ(after.readiness, u"Готово"_s);
    EXPECT_TRUE(after.isHardwareKnown);
}

} // namespace draft_texts_test
