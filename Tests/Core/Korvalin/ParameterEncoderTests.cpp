/*
 * Checks the URL, body, content type and log entry that each parameter encoding gives. One set of
 * parameters goes through all of them, so the cases differ by encoding alone.
 */
#include "Korvalin/ParameterEncoder.h"
#include "Support/KeptLog.h"
#include "Web/Deflate.h"

#include <gtest/gtest.h>

namespace {

TEST(ParameterEncoderTests, EachEncodingHasItsForm) {
    const OrderedMap<std::string, Json> parameters{
        {"password", "p w"}, {"UserId", 7}, {"isNew", true}, {"none", Json()}, {"é", "/"}};
    // The query is sorted by bytes: capitals come before small letters, and "é", percent-encoded
    // as its two UTF-8 bytes, comes last. Booleans are written as True and null as nothing. JSON
    // keeps the given order instead and lowers the first letter, so UserId becomes userId.
    const std::string query = "UserId=7&isNew=True&none=&password=p%20w&%C3%A9=%2F";
    const std::string json = R"({"password":"p w","userId":7,"isNew":true,"none":null,"é":"/"})";
    struct Case {
        ParameterEncoding Encoding;
        std::string Url, Body, Type, Logged;
    };
    // Only the log hides the password. The stars are put in before encoding, hence %2A in the
    // forms and plain stars in the JSON.
    const std::string hidden = "UserId=7&isNew=True&none=&password=%2A%2A%2A&%C3%A9=%2F";
    const Case cases[] = {{ParameterEncoding::Empty, "http://a/b", "", "", ""},
                          {ParameterEncoding::UrlEncodedInUrl, "http://a/b?" + query, "", "",
                           "ParameterEncoder: Encoding in Url: http://a/b?" + hidden},
                          {ParameterEncoding::Json, "http://a/b", json, "application/json",
                           "ParameterEncoder: Encoding as Json:\n"
                           R"({"password":"***","userId":7,"isNew":true,"none":null,"é":"/"})"},
                          {ParameterEncoding::FormBody, "http://a/b", query, "application/x-www-form-urlencoded; charset=utf-8",
                           "ParameterEncoder: Encoding as Form\n" + hidden}};
    KeptLog log;
    for (const auto& [encoding, url, body, type, logged] : cases) {
        const auto request = ParameterEncoder::ApplyEncoding("http://a/b", HttpMethod::PATCH, encoding, parameters);
        EXPECT_EQ(request.Verb, "PATCH");
        EXPECT_EQ(request.Url, url);
        EXPECT_EQ(request.Body.value_or(""), body);
        EXPECT_EQ(request.Headers["Content-Type"], type);
        // Taking the entries empties the log, so each case sees just its own.
        EXPECT_EQ(log.TakeAll(), logged.empty() ? std::vector<std::string>() : std::vector{logged});
    }
    const auto compressed =
        ParameterEncoder::ApplyEncoding("http://a", HttpMethod::POST, ParameterEncoding::CompressedJson, parameters);
    // The compressed body is compared after inflating, as its bytes depend on the compressor.
    EXPECT_EQ(Inflate(*compressed.Body), json);
    EXPECT_EQ(compressed.Headers["Content-Encoding"], "zlib");
    // Without parameters no question mark is added.
    EXPECT_EQ(ParameterEncoder::ApplyEncoding("http://a", HttpMethod::GET, ParameterEncoding::UrlEncodedInUrl, {}).Url,
              "http://a");
}

}  // namespace
