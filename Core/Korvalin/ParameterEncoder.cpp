#include "Korvalin/ParameterEncoder.h"

#include "Korvalin/KorvalinServiceJsonConvert.h"
#include "Logging/LoggerChannel.h"
#include "Web/Deflate.h"

#include <algorithm>
#include <stdexcept>

namespace {

const LoggerChannel& Channel() {
    static const LoggerChannel channel("ParameterEncoder");
    return channel;
}

std::string TextOf(const Json& value) {
    if (value.IsText()) return value.Text();
    if (value.GetKind() == Json::Kind::Bool) return value.Bool() ? "True" : "False";
    return value.HasValue() ? value.Print() : "";
}

std::string Escape(std::string_view text) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (const unsigned char c : text) {
        const bool isLetter = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
        if (isLetter || (c >= '0' && c <= '9') || c == '-' || c == '.' || c == '_' || c == '~')
            escaped += char(c);
        else
            ((escaped += '%') += digits[c >> 4]) += digits[c & 15];
    }
    return escaped;
}

OrderedMap<std::string, Json> WithoutPassword(OrderedMap<std::string, Json> parameters) {
    if (parameters.contains("password")) parameters["password"] = "***";
    return parameters;
}

}  // namespace

WebRequest ParameterEncoder::ApplyEncoding(const std::string& fullUrl, HttpMethod method, ParameterEncoding encoding,
                                           const OrderedMap<std::string, Json>& parameters) {
    WebRequest request;
    request.Verb = EnumName(method);
    request.Url = fullUrl;
    const auto shown = WithoutPassword(parameters);
    switch (encoding) {
        case ParameterEncoding::Empty:
            return request;
        case ParameterEncoding::UrlEncodedInUrl: {
            if (const auto query = BuildQueryString(parameters); !query.empty()) request.Url += "?" + query;
            const auto shownQuery = BuildQueryString(shown);
            Channel().Info("Encoding in Url: " + fullUrl + (shownQuery.empty() ? "" : "?" + shownQuery));
            return request;
        }
        case ParameterEncoding::Json:
            request.Body = KorvalinServiceJsonConvert::SerializeObject(parameters);
            request.Headers.Set("Content-Type", "application/json");
            Channel().Info("Encoding as Json:\n" + KorvalinServiceJsonConvert::SerializeObject(shown));
            return request;
        case ParameterEncoding::FormBody:
            request.Body = BuildQueryString(parameters);
            request.Headers.Set("Content-Type", "application/x-www-form-urlencoded; charset=utf-8");
            Channel().Info("Encoding as Form\n" + BuildQueryString(shown));
            return request;
        case ParameterEncoding::CompressedJson:
            request.Body = CompressDeflate(KorvalinServiceJsonConvert::SerializeObject(parameters));
            request.Headers.Set("Content-Type", "application/json");
            request.Headers.Set("Content-Encoding", "zlib");
            Channel().Info("Encoding as compressed Json: " + std::to_string(request.Body->size()) + " bytes");
            return request;
    }
    throw std::out_of_range("encoding");
}

std::string ParameterEncoder::BuildQueryString(const OrderedMap<std::string, Json>& parameters) {
    std::vector<std::string> keys;
    for (const auto& [key, value] : parameters) keys.push_back(key);
    std::ranges::sort(keys);
    std::string query;
    for (const auto& key : keys) query += (query.empty() ? "" : "&") + Escape(key) + "=" + Escape(TextOf(parameters.at(key)));
    return query;
}

std::string ParameterEncoder::CompressDeflate(const std::string& bytes) { return Deflate(bytes); }
