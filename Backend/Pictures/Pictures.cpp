#include "Pictures/Pictures.h"

#include "Storage/Files.h"

#include <algorithm>

#include <fmt/format.h>

namespace {

std::string UrlOfPicture(const BackendCall& call, std::string_view folder, std::string_view file) {
    return fmt::format("http://{}/pictures/{}/{}", call.Headers["Host"], folder, file);
}

// An item for which the day itself lists pictures keeps those.
Json WithItemPictures(Json content, const BackendCall& call, const std::filesystem::path& art) {
    const auto has = [](const Json& list, std::string_view member, const Json& key) {
        return std::ranges::any_of(list.Items(), [&](const Json& row) { return row[member] == key; });
    };
    const auto index = Json::Parse(ReadFile(art / "Items/Index.json").value_or("[]"));
    auto sprites = content["itemSprites"].Items();
    for (auto row : index.Items()) {
        const auto& key = row["itemKey"];
        if (!has(content["contentConfig"]["inventoryBank"]["items"], "key", key) || has(content["itemSprites"], "itemKey", key))
            continue;
        row.Set("url", UrlOfPicture(call, "Items", row["file"].Text())).Remove("file");
        sprites.push_back(std::move(row));
    }
    return content.Set("itemSprites", std::move(sprites));
}

// A still is written as a whole URL, or as the name of a file among the backend's own.
Json WithTvStills(Json content, const BackendCall& call) {
    Json::Object images;
    for (const auto& [key, stills] : content["tvImages"].Members()) {
        Json::List urls;
        for (const auto& still : stills.Items())
            urls.emplace_back(still.Text().contains("://") ? still.Text() : UrlOfPicture(call, "Tv", still.Text()));
        images.push_back({key, std::move(urls)});
    }
    return content.Set("tvImages", std::move(images));
}

BackendAnswer ServePicture(const std::filesystem::path& art, const std::string& folder, const std::string& name) {
    const auto isPlainName = [](const std::string& part) {
        return !part.empty() && !part.starts_with('.') && !part.contains('/');
    };
    auto bytes =
        isPlainName(folder) && isPlainName(name) && name.ends_with(".png") ? ReadFile(art / folder / name) : std::nullopt;
    if (!bytes) return {404, "There is no such picture"};
    BackendAnswer answer(200, std::move(*bytes));
    answer.Headers.Add("Content-Type", "image/png");
    return answer;
}

}  // namespace

void AddPictureRoutes(RouteTable& routes, const std::filesystem::path& art) {
    for (const char* path : {"/v1/kivoworld/content", "/v1/kivoworld/debug/content"})
        routes.Amend("POST", path, [art](Json content, const BackendCall& call) {
            return WithTvStills(WithItemPictures(std::move(content), call, art), call);
        });
    routes.Add("GET", "/pictures/{0}/{1}", Caller::Anybody,
               [art](const BackendCall& call) { return ServePicture(art, call.Arguments[0], call.Arguments[1]); });
}
