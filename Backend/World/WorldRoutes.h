#pragma once
#include "Server/BackendCall.h"
#include "Server/BackendSettings.h"

#include <filesystem>
#include <vector>

class RouteTable;

// The learner's world state and the day's content, from files below the content folder. Days are served in the order of their
// folders.
void AddWorldRoutes(RouteTable& routes, const BackendSettings& settings);

// The content that DayBuilder makes of the folders, as the learner's day of that number; or status 500 and its problems. The
// files are read at each call, so that a day can be written while the world runs.
BackendAnswer AnswerWithDay(const std::filesystem::path& data, const std::vector<std::string>& folders, std::int64_t number);
