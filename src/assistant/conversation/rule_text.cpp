#include "assistant/conversation/rule_text.h"

QString plainRuleText(const QString& text)
{
    QString plain = text.trimmed();
    for (QChar& sign : plain)
        if (sign.isSpace()) {
            const bool isLineBreak =
                sign == u'\n' || sign == u'\r' || sign.unicode() == 0x2028 || sign.unicode() == 0x2029;
            sign = isLineBreak ? u'\n' : u' ';
        }
    return plain;
}

QString normalizedRuleText(const QString& text)
{
    return plainRuleText(text).toLower().replace(u'ё', u'е');
}
