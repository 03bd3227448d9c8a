// Portraits that players upload.
#pragma once

#include <string>
#include <string_view>

#include "server/rules/call.h"

namespace server {

/// Keeps the file of a form for the operation that the form names.
void KeepUploadedFile(Call& call, std::string_view bytes);

}  // namespace server
