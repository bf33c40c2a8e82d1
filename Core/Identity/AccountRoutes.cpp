/*
 * Describes the login and user requests: path, method, encoding and parameters. Both paths begin
 * with the API version, and both requests name the user fields they want back.
 */
#include "Identity/AccountRoutes.h"

#include "Experiments/StaticExperimentsList.h"
#include "Identity/KivoUserFields.h"

ApiRouteDetails LoginRoute::Details() const {
    return {"/" + std::string(KorvalinApiConfig::ApiVersion) + "/login",
            HttpMethod::POST,
            ParameterEncoding::Json,
            {{"identifier", _identifier},
             {"password", _password},
             {"distinctId", _distinctId},
             {"fields", "id,username,email,courses,streak"}}};
}

// The identifier goes out twice, here as the bearer token and in the JSON body.
OrderedMap<std::string, std::string> LoginRoute::ExtraHeaders() const { return {{"Authorization", "Bearer " + _identifier}}; }

ApiRouteDetails UserRoute::Details() const {
    return {"/" + std::string(KorvalinApiConfig::ApiVersion) + "/users/" + _userId,
            HttpMethod::GET,
            ParameterEncoding::UrlEncodedInUrl,
            {{"fields", KivoUserFields::UserWithExperiments(StaticExperimentsList::ExperimentNames)}}};
}
