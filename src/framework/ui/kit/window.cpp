// What the typed bases share.
#include "framework/ui/kit/window.h"

#include "framework/core/n_logger.h"

namespace Brimwork {

void ReportWrongData(const AttributeHelper& receiver, const std::type_info& wanted) {
  NLogger::Error("{0} needs a {1}", TypeNameOf(receiver), TypeName(wanted));
}

}  // namespace Brimwork
