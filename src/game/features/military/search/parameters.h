// What the windows that find targets near the city are opened with.
#pragma once

#include <optional>
#include <string>

#include "framework/ui/kit/window_parameter.h"

enum class QuickSearchPage { Page_Monster, Page_Gve, Page_Resource };

struct QuickSearchParameter {
  QuickSearchPage startPage = QuickSearchPage::Page_Monster;
};
DECLARE_WINDOW(QuickSearchUIMediator, std::optional<QuickSearchParameter>);

struct SearchPVPParameter {
  std::string defaultPage;  // "gve" for the camps; else the monsters
};
DECLARE_WINDOW(SearchPVPUIMediator, std::optional<SearchPVPParameter>);
