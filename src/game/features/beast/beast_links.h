// Ways from the beasts' windows to what they lack.
#pragma once

#include <string>

namespace Brimwork {
class UIMediator;
}

namespace BeastLinks {

void OpenGeneItems();
void OpenOffersOf(std::string resource);
void OpenShop(std::string shopGroup);
/// At the highest level that the altar allows, it offers to leave `from` for that building.
void OpenLevelUp(Brimwork::UIMediator& from);

}  // namespace BeastLinks
