#pragma once
#include "Server/RouteTable.h"
#include "Voices/Speech.h"

#include <filesystem>
#include <optional>

// The characters' voices. A day's lines get their addresses at once, and each is spoken when it is first fetched.
class Voices {
public:
    explicit Voices(const std::filesystem::path& settingsFile);

    // Characters go by their key, in any letter case. Whoever has no voice of their own gets the narrator's.
    Speech Say(const std::string& character, const std::string& language, const std::string& text) const;

    // Gives the content of a day the addresses of its lines, for the languages that the call asks for.
    Json WithVoices(Json content, const BackendCall& call);
    // After the routes of the content, which it amends.
    void AddRoutes(RouteTable& routes);

private:
    struct Settings {
        VoiceSettings Narrator;
        std::map<std::string, VoiceSettings> Characters;
        std::map<std::string, Respellings> Respelled;  // by language
    };
    struct Line {
        std::string Speaker, Language, Text;
        std::string Mp3{};  // once it has been fetched
    };

    std::optional<Line> ToSpoken(const std::string& written, const std::string& language) const;
    BackendAnswer Serve(const std::string& file);

    Settings _settings;
    std::map<std::string, Line> _lines;  // by the name of their file; only route handlers use them
};
