// The requests that BeastModule sends.
#include "data/config/quest.h"
#include "framework/service/send_request.h"
#include "game/base/amounts_json.h"
#include "game/base/module_refer.h"
#include "game/base/prefab_path_constant.h"
#include "game/features/beast/beast_lookups.h"
#include "game/features/beast/beast_module.h"
#include "game/features/guidance/quests/chapter_quest_module.h"
#include "game/ui/do_when_free.h"
#include "game/ui/messages.h"
#include "game/ui/sound_when_done.h"
#include "net/requests/beast.h"
#include "net/requests/city.h"
#include "net/requests/item.h"
#include "net/requests/test.h"

// Turns the player's actions on beasts into server requests and changes no local data itself. The
// methods pack their arguments into a parameter object and pass on the caller's lockable where
// they take one; those that return a SentRequest let the caller follow the reply. Unlock can
// refuse before it sends, CollectHealBeast hangs a message on the reply, and Retreat first looks
// at who stands in the garrison.
SentRequest BeastModule::SendLevelUpRequest(const Amounts& allItems, Lockable lockable) {
  return SendRequest(ItemUseMultiItemsParameter(AmountsToJson(allItems)), lockable);
}

void BeastModule::SendNotifyLevelup(int32_t level) {
  SendRequest(BeastNotifyLastLevelParameter(level));
}

// Only a known chapter that is still ahead holds the request back; a beast without a row or
// without a chapter goes straight to the server. With a chapter of Priority 5, a player in chapter
// 4 gets the message and nullopt, while one in chapter 5 sends.
std::optional<SentRequest> BeastModule::Unlock(int64_t iBeast, Lockable lockable) {
  const BeastConfigCell* beast = Beasts::RowOf(iBeast);
  const auto* chapter = beast ? beast->ChapterUnlock2Cell() : nullptr;
  if (chapter && ModuleRefer::ChapterQuestModule().CurrentChapter() < chapter->Priority) {
    Toast("beast_unlocked_epic_mission_tip", "0", chapter->Priority);
    return std::nullopt;
  }
  return SendRequest(BeastUnlockParameter(iBeast), lockable);
}

void BeastModule::Gain(int64_t i_beast, Lockable lockable) {
  SendRequest(TestGainBeastParameter(i_beast), lockable);
}

SentRequest BeastModule::SendRankLevelUpRequest(int32_t beastId, Lockable lockable) {
  return SendRequest(BeastUpgradeRankParameter(beastId), lockable);
}

SentRequest BeastModule::SendQuickUpgradeRank(int64_t i_beast, int64_t diamond, Lockable lockable) {
  return SendRequest(BeastQuickUpgradeRankParameter(i_beast, diamond), lockable);
}

void BeastModule::SendStarLevelUpRequest(int32_t beastId, Lockable lockable) {
  PlayWhenDone(PrefabPathConstant::SFX_BEAST_GENETIC_ENHANCE,
               SendRequest(BeastUpgradeStarParameter(beastId), lockable));
}

SentRequest BeastModule::Forge(int64_t i_equipment, Lockable lockable) {
  return SendRequest(BeastForgeEquipmentParameter(i_equipment), lockable);
}

SentRequest BeastModule::Equip(int64_t i_beast, int64_t i_equipment, int64_t slot) {
  return SendRequest(BeastEquipParameter(i_beast, i_equipment, slot));
}

void BeastModule::SendHealRequest(int32_t slotId, int64_t beastInternalId, Lockable lockable) {
  SendRequest(CityHealBeastParameter(slotId, beastInternalId), lockable);
}

// The parameter takes the beast before the slot, the reverse of CityHealBeastParameter. Both are
// integers, so a swapped pair would still compile.
SentRequest BeastModule::SendFinishHealRequest(int32_t slotId, int64_t beastInternalId, Lockable lockable) {
  return SendRequest(CityHealBeastByDiamondParameter(beastInternalId, slotId), lockable);
}

SentRequest BeastModule::SendInstantHealRequest(int64_t beastInternalId, Lockable lockable) {
  return SendRequest(CityHealBeastInstantParameter(beastInternalId), lockable);
}

ServiceResult BeastModule::CollectHealBeast(int64_t i_slot, Lockable lockable) {
  const SentRequest request = SendRequest(CityCollectBeastParameter(i_slot), lockable);
  // The name is copied into the callback, so the message needs no look at the patient once the
  // reply is there. With nobody in treatment the request still goes out, only without a message.
  if (const BeastPointer patient = DBRefer::BeastDatabase().GetBeastHealing()) {
    request.Then(this, [name = Beasts::NameOf(patient->i_beast)] {
      Toast("toast_beast_recovery_already_restored", "0", name);
    });
  }
  return request.Result();
}

void BeastModule::Defend(int64_t i_beast, Lockable lockable) {
  SendRequest(BeastSetDefendParameter(i_beast), lockable);
}

void BeastModule::Retreat(int64_t i_beast, Lockable lockable, Delegate<void()> goOn) {
  DoWhenFree(lockable, [=, this] {
    // Looked up inside the callback, not before the wait, because the garrison may change until
    // the lockable is free.
    const BeastPointer guard = DBRefer::BeastDatabase().GetBeastInGarrison();
    // The removal request names no beast, so without this comparison it would also concern a guard
    // that has taken over. If 7 is to retreat and 9 stands there, nothing is sent and goOn runs at
    // once.
    if (guard && guard->i_beast == i_beast) {
      SendRequest(BeastRemoveDefendParameter(), lockable).Then(this, goOn);
    } else {
      goOn();
    }
  });
}
