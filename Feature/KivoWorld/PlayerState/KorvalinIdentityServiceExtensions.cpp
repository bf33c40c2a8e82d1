/*
 * Takes the timezone from the identity service if its user has the given ID; a blank one or
 * "Local" in any casing counts as unknown and gives "UTC".
 */
#include "PlayerState/KorvalinIdentityServiceExtensions.h"

#include "Foundation/Extensions.h"
#include "Identity/IEmbeddedIdentityService.h"
#include "Records/TextCase.h"

std::string KorvalinIdentityServiceExtensions::GetActionTimezone(const IKorvalinIdentityService& identityService,
                                                                 std::int64_t userId) {
    const auto& user = identityService.User();
    const bool isKnown = user.Id == userId && !IsBlank(user.Timezone) && !EqualAnyCase(user.Timezone, "Local");
    return isKnown ? user.Timezone : "UTC";
}
