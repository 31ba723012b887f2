/*
 * Checks how addresses and headers are put together and how the token is read from a response
 * header.
 */
#include "app_core/http/HTTPHeader.h"
#include "app_core/http/URLParams.h"
#include "app_core/http/URLUtils.h"

#include <gtest/gtest.h>

TEST(URLUtils, BuildsAddresses) {
    URLParams params;
    EXPECT_EQ(URLUtils::constructURL("http://host", "/path", params), "http://host/path");
    // Unlike constructURL, this adds a question mark even without parameters, but not a second one
    // if the address already has one.
    EXPECT_EQ(URLUtils::addParamsToURL("/p", params), "/p?");
    EXPECT_EQ(URLUtils::addParamsToURL("/p?k=1", params), "/p?k=1");

    params.addParam("b", "2");
    params.addParam("a", "old");
    // The second value for a name replaces the first. Parameters without a name are dropped, and
    // the rest is sorted by name.
    params.addParam("a", "x y");
    params.addParam("", "ignored");
    EXPECT_EQ(URLUtils::constructURL("http://host", "/path", params), "http://host/path?a=x%20y&b=2");
    EXPECT_EQ(URLUtils::addParamsToURL("/p", params), "/p?a=x%20y&b=2");
    EXPECT_EQ(URLUtils::addParamsToURL("/p?k=1", params), "/p?k=1&a=x%20y&b=2");
}

TEST(URLUtils, FindsTheTokenInAHeader) {
    // The first matching field wins and its name is case-sensitive. A space before the colon or a
    // colon inside the value yields an empty token.
    const std::pair<const char*, const char*> cases[] = {
        {"HTTP/1.1 200 OK\r\nx-auth-token: abc\r\nx-auth-token: second\r\n", "abc"},
        {"x-auth-token:: abc", "abc"},
        {"X-Auth-Token: abc", ""},
        {"x-auth-token : abc", ""},
        {"x-auth-token:", ""},
        {"x-auth-token: a:b", ""},
        {"", ""},
    };
    for (const auto& [header, token] : cases)
        EXPECT_EQ(URLUtils::getXAuthTokenFromHeader(header), token) << header;
}

TEST(HTTPHeader, NewFieldReplacesOneWithTheSameName) {
    HTTPHeader header;
    header.addHeaderField("x-auth-token", "old");
    header.addHeaderField("Content-Type", "J");
    header.addHeaderField("", "ignored");
    HTTPHeader other;
    other.addHeaderField("x-auth-token", "T");
    header.merge(other);
    // The merged field wins over the existing one, and there is no line break after the last
    // field.
    EXPECT_EQ(header.toString(), "Content-Type: J\nx-auth-token: T");
}
