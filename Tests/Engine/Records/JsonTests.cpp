/*
 * Parses texts to JSON values and prints them back, then checks the wording and place of errors
 * and the lookups on a parsed value. A malformed text throws, while a lookup that finds nothing or
 * the wrong kind gives an empty answer instead. Printed forms are compared as whole strings, so
 * order, spacing and digits all count.
 */
#include "Records/Json.h"

#include <cmath>

#include <gtest/gtest.h>

// A text that parses after all yields its printed form, so the comparison fails with something to
// read.
static std::string ErrorOf(std::string_view text) {
    try {
        return "parsed as " + Json::Parse(text).Print();
    } catch (const JsonError& error) { return error.what(); }
}

TEST(Json, PrintsWhatItParsed) {
    // These are already in the compact form, so each must come back byte for byte: members in
    // their order, 2.0 distinct from 2, and whole numbers to both ends of 64 bits.
    for (const std::string text : {
             R"({"z":1,"a":[true,false,null,{}],"m":{"k":[]}})",
             R"([9223372036854775807,-9223372036854775808,0,-0.5,1e+300,5e-324,0.1,2.0,13.387664401253275,91.13580479111768])",
             R"("tab\t quote\" slash/ back\\ bell\u0007 é 🙂")",
         })
        EXPECT_EQ(Json::Parse(text).Print(), text);
    EXPECT_EQ(Json::Parse("\xEF\xBB\xBF \n[ 1 ,\t2 ]\r\n"), Json(Json::List{1, 2}));
    EXPECT_EQ(Json::Parse(R"("\u00e9\ud83d\ude42\ud83d!")").Text(), "é🙂\uFFFD!");  // half a character at the end
    EXPECT_EQ(Json::Parse(R"({"a":[1,{}],"b":[]})").Print(true), "{\n  \"a\": [\n    1,\n    {}\n  ],\n  \"b\": []\n}");
    EXPECT_EQ(Json(Json::List{0.1f, NAN, 1e20}).Print(), "[0.1,null,1e+20]");
}

TEST(Json, SaysWhereATextIsWrongWithoutQuotingIt) {
    // A number is judged once it is read, so [01] is refused at column 4, after its last digit.
    // The run of brackets stops at column 258, far from its end.
    const std::pair<std::string, std::string> cases[] = {
        {"", "line 1, column 1: expected a value"},
        {"{\"token\":\"secret\"\n \"b\":1}", "line 2, column 2: expected a comma or the end of the object"},
        {"[1,]", "line 1, column 4: expected a value"},
        {"{\"a\" 1}", "line 1, column 6: expected a colon"},
        {"{a:1}", "line 1, column 2: expected a member's name"},
        {"[01]", "line 1, column 4: expected no leading zero"},
        {"\"abc", "line 1, column 5: expected the end of a text"},
        {"\"a\nb\"", "line 1, column 3: expected an escaped control character"},
        {"\"\\u12x4\"", "line 1, column 4: expected four hexadecimal digits"},
        {"\"\xC0\xAF\"", "line 1, column 2: expected UTF-8"},
        {"\"\xE2\x82", "line 1, column 2: expected UTF-8"},
        {"1 2", "line 1, column 3: expected the end"},
        {"1e999", "line 1, column 6: expected a number that fits 64 bits"},
        {"nul", "line 1, column 1: expected a value"},
        {std::string(100'000, '['), "line 1, column 258: expected less nesting"},
    };
    for (const auto& [text, error] : cases) EXPECT_EQ(ErrorOf(text), error);
}

TEST(Json, LooksUpAndChangesMembers) {
    Json json = Json::Parse(R"({"user":{"id":7,"id":8,"name":null}})");
    // Of two members with one name the later wins.
    EXPECT_EQ(json["user"]["id"].Integer(), 8);
    EXPECT_TRUE(json["user"]["name"].IsNull());
    EXPECT_TRUE(json["nobody"]["at"].At(3)["all"].IsAbsent());
    EXPECT_EQ(json["user"].Text(), "");
    json.Set("user", 1).Set("list", Json().Append("x"));
    EXPECT_TRUE(json.Remove("user"));
    EXPECT_EQ(json.Print(), R"({"list":["x"]})");
}
