// Turns the kit's records into JSON objects: one member for each field that has a value, under the field's
// name.
#pragma once

#include "base/json.h"

struct PLAppData;
struct PLBIUserData;
struct PLUserSocialData;

namespace PLObjectToDictionaryHelper {

Json ToDictionary(const PLAppData& source);
Json ToDictionary(const PLBIUserData& source);
Json ToDictionary(const PLUserSocialData& source);

/// Adds what `first` lacks; where both have a key, `first` keeps its value.
Json MergeDictionary(Json first, const Json& second);

}  // namespace PLObjectToDictionaryHelper
