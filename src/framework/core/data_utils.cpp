// The messages of DataUtils.
#include "framework/core/data_utils.h"

#include "framework/core/n_logger.h"

namespace Brimwork {

// Logs conversion problems, and throws the exception by which a codec rejects a token, quoting at
// most 100 characters of its JSON.
void DataUtils::Warn(const std::string& problem) {
  // Passed as an argument, since braces in quoted JSON would otherwise become part of the format.
  NLogger::WarnChannel(CHANNEL, "{0}", problem);
}

void DataUtils::WarnParse(std::string_view json, const std::string& problem) {
  NLogger::WarnChannel(CHANNEL, "Parse {0} fail, reason: {1}", json, problem);
}

void data_detail::Refuse(const Json& token, std::string_view wanted) {
  throw std::runtime_error(Format("{0} is not {1}", token.Write().substr(0, 100), wanted));
}

}  // namespace Brimwork
