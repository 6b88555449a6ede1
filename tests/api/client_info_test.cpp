#include "api/client_info.h"

#include <gtest/gtest.h>

namespace client_info_test {

using namespace Qt::StringLiterals;

TEST(ClientInfo, writesTheHostNameForAHeader)
{
    EXPECT_EQ(deviceNameFromHostName(u"ПК-офис 1"_s), u"- 1"_s);
    EXPECT_EQ(deviceNameFromHostName(u"офис"_s), u""_s);
    EXPECT_EQ(deviceNameFromHostName(u"pc\r\nX-Header: 1"_s), u"pcX-Header 1"_s);
    EXPECT_EQ(deviceNameFromHostName(QString(70, u'a')), QString(64, u'a'));
}

TEST(ApiBaseUrl, letsAWindowsReleaseTalkToTheProductionServerOnly)
{
    EXPECT_EQ(apiBaseUrl(u" "_s + productionBaseUrl() + u"/// "_s, true), productionBaseUrl());
    EXPECT_THROW(apiBaseUrl(u""_s, true), std::runtime_error);
    EXPECT_THROW(apiBaseUrl(u"http://127.0.0.1:8001"_s, true), std::runtime_error);
    EXPECT_EQ(apiBaseUrl(u""_s, false), developmentBaseUrl());
    EXPECT_EQ(apiBaseUrl(u"http://10.0.0.7/ "_s, false), u"http://10.0.0.7"_s);
}

} // namespace client_info_test
