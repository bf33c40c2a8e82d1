#pragma once
#include <optional>
#include <string>
#include <string_view>

struct JournalKeyValidator {
    // Keys begin with exactly one "$". Says what is wrong with others.
    static bool IsValid(std::string_view key, std::string& error);
};

// The keys that belong to one component: a single one, or all that follow "namespace__detail".
class JournalKeyTemplate {
public:
    static constexpr std::string_view Delimiter = "__";

    static JournalKeyTemplate Exact(std::string key) { return {std::move(key), {}, false}; }
    static JournalKeyTemplate Prefixed(std::string ns) { return {std::move(ns), {}, true}; }
    static JournalKeyTemplate PrefixedSuffixed(std::string ns, std::string suffix) {
        return {std::move(ns), std::move(suffix), true};
    }

    const std::string& Namespace() const { return _namespace; }
    const std::string& Suffix() const { return _suffix; }
    bool HasDetail() const { return _hasDetail; }

    std::string For(std::string_view detail = {}) const;
    // Whether the key is one of these. The capture is its detail, and absent for an exact template.
    bool TryParse(std::string_view key, std::optional<std::string>& capture) const;
    bool Matches(std::string_view key) const;

    // What stands before the first delimiter: stores are found by it.
    static std::string NamespaceOf(std::string_view key) { return std::string(key.substr(0, key.find(Delimiter))); }

private:
    JournalKeyTemplate(std::string ns, std::string suffix, bool hasDetail)
        : _namespace(std::move(ns)), _suffix(std::move(suffix)), _hasDetail(hasDetail) {}

    std::string _namespace;
    std::string _suffix;
    bool _hasDetail;
};
