#pragma once
#include "Server/BackendCall.h"

#include <functional>
#include <string_view>
#include <vector>

enum class Caller {
    Anybody,
    Learner,      // with a known token
    SameLearner,  // whose user id also stands at {0} in the path
};

// What the backend answers. Each area adds its rows in a function of its own:
//     routes.Add("GET", "/v1/kivoworld/users/{0}/state", Caller::SameLearner, [&world](const BackendCall& call) { … });
// Handlers run one at a time, and a later row hides an earlier one.
class RouteTable {
public:
    using Handler = std::function<BackendAnswer(const BackendCall&)>;
    struct Row {
        std::string Verb, Path;
        Caller By;
        Handler Answer;
    };

    void Add(std::string verb, std::string path, Caller by, Handler answer);
    // Passes the JSON that the row of this verb and path answers with through a function. Does nothing without such a row.
    void Amend(const std::string& verb, const std::string& path, std::function<Json(Json, const BackendCall&)> amend);

    // The row for the call, whose Arguments are filled in; without one, whether the path is known for another verb.
    const Row* Find(BackendCall& call, bool& isPathKnown) const;

private:
    std::vector<Row> _rows;
};
