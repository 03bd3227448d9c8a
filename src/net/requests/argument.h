// How the fields of a request class become JSON.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/json.h"

template <class T>
Json Argument(const T& value) {
  return value;
}

inline Json Argument(const std::optional<std::string>& text) {
  return text ? Json(*text) : Json();
}

inline Json Argument(const std::vector<int32_t>& numbers) {
  Json array = Json::Array();
  for (const int32_t number : numbers) array.Add(number);
  return array;
}
