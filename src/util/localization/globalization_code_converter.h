// The currency of a country, as orders in the shop name it.
#pragma once

#include <string>
#include <string_view>

namespace GlobalizationCodeConverter {

/// Upper-case codes: "DE" gives "EUR". Empty, with a warning, for an unknown country.
std::string CountryCodeToCurrencyCode(std::string_view CountryCode);

}  // namespace GlobalizationCodeConverter
