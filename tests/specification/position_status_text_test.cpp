#include "specification/status/position_status_text.h"

#include "editing/position_status.h"

#include <gtest/gtest.h>

#include <QJsonArray>

namespace position_status_text_test {

using namespace Qt::StringLiterals;

TEST(PositionStatusText, whoOnlyHasNotChosenYetIsNotBlocked)
{
    struct Case {
        QString status;
        QStringList reasons;
        QString line;
    };
    const QList<Case> cases{
        {u"ready"_s, {}, u"Позиция собрана без замечаний."_s},
        {u"ready"_s, {u"Проверьте петли"_s}, u"Готово"_s},
        {u"blocked"_s, {}, u"Не поддерживается"_s},
        {u"blocked"_s, {u" "_s, u"ВЫБЕРИТЕ ручку"_s}, u"Ожидает ввода пользователя"_s},
        {u"blocked"_s, {u"Отсутствуют сохранённые данные стеклопакета"_s, u"Ручка не выбрана"_s},
            u"Ожидает ввода пользователя"_s},
        {u"blocked"_s, {u"Выберите ручку"_s, u"Рама слишком велика"_s}, u"Не поддерживается"_s},
        {u"input_required"_s, {checkUnderWay}, checkUnderWay},
        {u"archived"_s, {}, u"Статус неизвестен"_s},
        {{}, {u"Выберите ручку"_s}, {}},
    };
    for (const Case& one : cases) {
        const QJsonObject status{{u"status"_s, one.status}, {u"reasons"_s, QJsonArray::fromStringList(one.reasons)}};
        EXPECT_EQ(positionStatusText(status).line, one.line) << qPrintable(one.status);
    }
}

TEST(PositionStatusText, remarksAndCodesCanBeHidden)
{
    const QJsonObject status{{u"status"_s, u"ready"_s}, {u"reasons"_s, u"broken"_s},
        {u"info_messages"_s, QJsonArray{u" Масса 74 кг "_s}}, {u"reason_codes"_s, QJsonArray{u"a"_s, u""_s, u"b"_s}},
        {u"info_codes"_s, QJsonArray{u"b"_s}}};
    const PositionStatusText all = positionStatusText(status);
    EXPECT_EQ(all.messages, QStringList{u"Масса 74 кг"_s});
    EXPECT_EQ(all.codes, (QStringList{u"a"_s, u"b"_s, u"b"_s}));
    const PositionStatusText little = positionStatusText(status, {.hasMessages = false, .hasCodes = false});
    EXPECT_EQ(little.line, u"Позиция собрана."_s) << "there are remarks, though nobody wants to see them";
    EXPECT_EQ(little.messages + little.codes, QStringList());
    EXPECT_EQ(positionStatusText(status, {.isWhole = false}).line, u"Замечаний пока нет."_s) << "the rest is to come";
}

} // namespace position_status_text_test
