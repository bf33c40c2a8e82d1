/*
 * Checks that the values of secret keys are replaced by *** while the rest of the text stays as it
 * was, even where the JSON is cut off, loosely written or nested in a string.
 */
#include "Logging/MaskSecrets.h"

#include <gtest/gtest.h>

TEST(MaskSecrets, HidesValuesAlsoInBrokenAndNestedJson) {
    // A key must match to its end: "accessToken" is masked, "accessTokens" isn't. An object is
    // replaced whole, and a brace inside one of its strings doesn't end it.
    const std::pair<const char*, const char*> cases[] = {
        {R"({"id":7,"token":"abc","user":{"name":"token"}})", R"({"id":7,"token":"***","user":{"name":"token"}})"},
        {R"({"Password" : "a\"b\\", "x":1})", R"({"Password" : "***", "x":1})"},
        {R"({"jwt":12345,"accessTokens":3,"token":null})", R"({"jwt":***,"accessTokens":3,"token":***})"},
        {R"({"accessToken":"a","refresh_token":"b","tokens":2})", R"({"accessToken":"***","refresh_token":"***","tokens":2})"},
        {R"({"token":{"a":["}",1]},"b":2})", R"({"token":***,"b":2})"},
        {R"({"payload":"{\"token\":\"a\\\"b\",\"c\":1}"})", R"({"payload":"{\"token\":\"***\",\"c\":1}"})"},
        {R"({"token":"never ends)", R"({"token":"***)"},
        {R"({token:'abc',"b":[)", R"({token:'***',"b":[)"},
        {R"(headers: Authorization: Bearer abc)", R"(headers: Authorization: ***)"},
        {R"({"token":)", R"({"token":)"},
        {"", ""},
    };
    for (const auto& [json, masked] : cases) EXPECT_EQ(MaskSecrets(json), masked);
}
