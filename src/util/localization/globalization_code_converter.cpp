// The table of countries and currencies.
#include "util/localization/globalization_code_converter.h"

#include "framework/core/n_logger.h"

namespace GlobalizationCodeConverter {

namespace {

// Maps a two-letter country code to a three-letter currency code by binary search in a constant
// table. The rows have to stay sorted by country, or the search misses some of them, so a new row
// goes to its place and not to the end. Countries may share a currency, as DE and FR share EUR, so
// a currency doesn't lead back to one country.
constexpr std::pair<std::string_view, std::string_view> Currencies[] = {  // sorted by country
    {"AE", "AED"}, {"AF", "AFN"}, {"AL", "ALL"}, {"AM", "AMD"}, {"AR", "ARS"}, {"AT", "EUR"}, {"AU", "AUD"},
    {"AZ", "AZN"}, {"BA", "BAM"}, {"BD", "BDT"}, {"BE", "EUR"}, {"BG", "BGN"}, {"BH", "BHD"}, {"BO", "BOB"},
    {"BR", "BRL"}, {"BY", "BYR"}, {"BZ", "BZD"}, {"CA", "CAD"}, {"CH", "CHF"}, {"CL", "CLP"}, {"CN", "CNY"},
    {"CO", "COP"}, {"CR", "CRC"}, {"CZ", "CZK"}, {"DE", "EUR"}, {"DK", "DKK"}, {"DO", "DOP"}, {"DZ", "DZD"},
    {"EC", "USD"}, {"EE", "EUR"}, {"EG", "EGP"}, {"ES", "EUR"}, {"ET", "ETB"}, {"FI", "EUR"}, {"FO", "DKK"},
    {"FR", "EUR"}, {"GB", "GBP"}, {"GE", "GEL"}, {"GL", "DKK"}, {"GR", "EUR"}, {"GT", "GTQ"}, {"HK", "HKD"},
    {"HN", "HNL"}, {"HR", "HRK"}, {"HU", "HUF"}, {"ID", "IDR"}, {"IE", "EUR"}, {"IL", "ILS"}, {"IN", "INR"},
    {"IQ", "IQD"}, {"IR", "IRR"}, {"IS", "ISK"}, {"IT", "EUR"}, {"JM", "JMD"}, {"JO", "JOD"}, {"JP", "JPY"},
    {"KE", "KES"}, {"KH", "KHR"}, {"KR", "KRW"}, {"KW", "KWD"}, {"LA", "LAK"}, {"LB", "LBP"}, {"LI", "CHF"},
    {"LK", "LKR"}, {"LT", "LTL"}, {"LU", "EUR"}, {"LV", "EUR"}, {"LY", "LYD"}, {"MA", "MAD"}, {"MC", "EUR"},
    {"ME", "EUR"}, {"MK", "MKD"}, {"MO", "MOP"}, {"MT", "EUR"}, {"MX", "MXN"}, {"NG", "NGN"}, {"NI", "NIO"},
    {"NL", "EUR"}, {"NO", "NOK"}, {"NP", "NPR"}, {"NZ", "NZD"}, {"OM", "OMR"}, {"PA", "PAB"}, {"PE", "PEN"},
    {"PH", "PHP"}, {"PK", "PKR"}, {"PL", "PLN"}, {"PR", "USD"}, {"PT", "EUR"}, {"PY", "PYG"}, {"QA", "QAR"},
    {"RO", "RON"}, {"RS", "RSD"}, {"RU", "RUB"}, {"RW", "RWF"}, {"SA", "SAR"}, {"SE", "SEK"}, {"SG", "SGD"},
    {"SI", "EUR"}, {"SK", "EUR"}, {"SV", "USD"}, {"SY", "SYP"}, {"TH", "THB"}, {"TJ", "TJS"}, {"TN", "TND"},
    {"TR", "TRY"}, {"TT", "TTD"}, {"TW", "TWD"}, {"UA", "UAH"}, {"US", "USD"}, {"UY", "UYU"}, {"UZ", "UZS"},
    {"VE", "VEF"}, {"VN", "VND"}, {"YE", "YER"}, {"ZA", "ZAR"}, {"ZW", "USD"}};

}  // namespace

std::string CountryCodeToCurrencyCode(std::string_view CountryCode) {
  // Finds the first row whose country isn't less than the code: "DE" lands on its own row, "DD"
  // lands on DE as well, and "ZZ" lands on the end.
  const auto found =
      std::lower_bound(std::begin(Currencies), std::end(Currencies), CountryCode,
                       [](const auto& entry, std::string_view code) { return entry.first < code; });
  // The end is tested first, since there is no row to read there. The comparison then sorts out
  // neighbours such as DE for "DD". Case counts: "de" sorts behind the upper-case codes and is
  // unknown.
  if (found == std::end(Currencies) || found->first != CountryCode) {
    NLogger::Warn("can not map currency code for {0}", CountryCode);
    return "";
  }
  return std::string(found->second);
}

}  // namespace GlobalizationCodeConverter
