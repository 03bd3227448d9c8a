// The buttons of a march's circle menu.
#include "data/config/city_buff.h"
#include "data/config/items.h"
#include "data/config/shop.h"
#include "data/db/march.h"
#include "data/db/rally.h"
#include "game/base/circle_button_name_const.h"
#include "game/base/module_refer.h"
#include "game/base/shop_constant.h"
#include "game/features/activity/rebels/rebel_utils.h"
#include "game/features/inventory/items/parameters.h"
#include "game/features/march/quick_offer.h"
#include "game/features/march/units/march_formation.h"
#include "game/features/military/rally/rally_module.h"
#include "game/features/player/player_module.h"
#include "game/ui/scene/touch_circle_window.h"
#include "net/requests/item.h"
#include "util/localization/i18n.h"

namespace {

using enum MarchDatabaseCell::EnumType;
using MarchAction = void (*)(const MarchRow&);

void OnMarchInfo(const MarchRow& march) {
  Open<MarchDetailUIMediator>({.marchCell = march});
}

void OnRebelMarchInfo(const MarchRow& march) {
  Open<MarchDetailRebelUIMediator>(
      {.rebelConfig = RebelUtils::GetRebelConfigCell(march->uid), .marchCell = march});
}

void OnSpeedup(const MarchRow& march) {
  Open<MarchSpeedUpMediator>({.march = march});
}

// A rally's march is called back through its rally, without an item. For the others a dialog
// offers to use one recall item or to buy it, and both parameters carry the march's id to say
// which march is meant. Without an offer or its item nothing opens.
void OnRecall(const MarchRow& march) {
  if (march->type == rally_attack) {
    return ModuleRefer::RallyModule().RecallRally(march->rally_id);
  }
  const ShopLinkConfigCell* offer = QuickOffer(ShopQuickName::SHOP_QUICK_ITEM_MARCH_RECALL);
  if (const auto* item = offer ? offer->Itemid2Cell() : nullptr) {
    Open<SingleItemUseOrBuyMediator>({
        .ItemId = item->Id,
        .Title = Utils::I18N("id_uppercase_recall"),
        .ItemUserParam = std::make_shared<ItemUseMarchRecallParameter>(item->InternalId, 1, march->march_id),
        .ItemBuyUserParam =
            std::make_shared<ItemBuyAndUseMarchRecallParameter>(offer->InternalId, 1, march->march_id),
    });
  }
}

/// Null where the player may not look into the march.
MarchAction InfoActionOf(const MarchDatabaseCell& march, const PlayerModule& player) {
  switch (march.type) {
    case dig:
    case attack:
    case encamp:
    case gather:
    case rally:
    case reinforce:
      // The player's own march comes first, then the rebels'. Anyone else's gives null, and so no
      // info button.
      return march.uid == player.Uid()        ? &OnMarchInfo
             : RebelUtils::IsRebel(march.uid) ? &OnRebelMarchInfo
                                              : nullptr;
    // Here it doesn't count whose march it is: the player must be of the same alliance and have
    // joined the rally. A rally that isn't in the database counts as not joined.
    case rally_attack: {
      const auto joined = DBRefer::RallyDatabase().FindCell(march.rally_id);
      return march.OwnerAllianceID() == player.AllianceID() && joined && joined->IsJoin(player.Uid())
                 ? &OnMarchInfo
                 : nullptr;
    }
    default:
      return nullptr;
  }
}

}  // namespace

// The buttons come in a fixed order: info, speedup, recall. An own attack on its way gets all
// three, an own march that gathers only the first two, and another player's attack none.
MarchFormation::Buttons MarchFormation::GetButtonList(const MarchRow& march) {
  Buttons buttons;
  // Leaves a button out if its action is null or the configuration doesn't know its key, so
  // callers needn't check either.
  const auto add = [&](const char* key, MarchAction action) {
    if (const auto* button = action ? ConfigRefer::CircleMenuButtonConfig().Find(key) : nullptr) {
      buttons.push_back(std::make_shared<SceneUIButtonComponentData>(
          button, [action, march](const std::any&) { action(march); }, march));
    }
  };
  const PlayerModule& player = ModuleRefer::PlayerModule();
  const bool isOwn = march->uid == player.Uid();
  add(CircleButtonNameConst::KINGDOM_MARCH_INFO, InfoActionOf(*march, player));
  // A rally_attack can't be sped up from here, though it can be recalled.
  if (isOwn && march->type != rally_attack) {
    add(CircleButtonNameConst::KINGDOM_MARCH_SPEEDUP, &OnSpeedup);
  }
  // The reverse of the case above: a rally has no recall, while a rally_attack has one, which
  // OnRecall sends to the rally module. Only a march that is on its way can turn back.
  if (isOwn && march->type != rally && march->state == MarchDatabaseCell::EnumState::marching) {
    add(CircleButtonNameConst::KINGDOM_MARCH_CALLBACK, &OnRecall);
  }
  return buttons;
}
