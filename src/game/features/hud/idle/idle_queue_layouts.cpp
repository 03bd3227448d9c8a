/*
 * Carries data and refreshes from the idle-queue window down to the rows of its cards. FeedData
 * sets the card's icon, hands each row the data for its place and then refreshes the rows, so a
 * row knows its data before its first UpdateUI. Cards with named sub-queues light the row that a
 * reminder points at. The march card has its own refresh, because its rows depend on a sorted list
 * of marches and on how many slots the player has.
 */
#include "game/features/hud/idle/idle_queue_layouts.h"

#include "data/db/march.h"
#include "game/base/module_refer.h"
#include "game/features/hud/idle/parameters.h"
#include "game/features/march/march_module.h"
#include "game/features/player/player_module.h"

REGISTER_PART(BuildingIdleQueueLayout);
REGISTER_PART(TrainingIdleQueueLayout);
REGISTER_PART(TechIdleQueueLayout);
REGISTER_PART(MarchIdleQueueLayout);
REGISTER_PART(IntelligenceIdleQueueLayout);
REGISTER_PART(DonationIdleQueueLayout);
REGISTER_PART(LimitChestIdleQueueLayout);
REGISTER_PART(TimerQuestIdleQueueLayout);
REGISTER_PART(BeastDungeonIdleQueueLayout);
REGISTER_PART(KingdomWarIdleQueueLayout);

void IdleQueueLayout::FeedData(const DataObject& data) {
  BaseComponent::FeedData(data);
  ShowSprite(_icon, GetIconPath());
  // The position in this list is the index given to DataOf, so both must keep the same order in a
  // card that overrides DataOf.
  const std::vector<IdleQueueSlot*> slots = Slots();
  for (size_t index = 0; index < slots.size(); ++index) {
    slots[index]->FeedData(DataOf(index));
  }
  // Virtual, so the march card runs its own version here.
  UpdateUI();
}

void IdleQueueLayout::Release() {
  ReleaseSprite(_icon);
  for (IdleQueueSlot* slot : Slots()) {
    slot->Release();
  }
}

void IdleQueueLayout::UpdateUI() {
  for (IdleQueueSlot* slot : Slots()) {
    slot->UpdateUI();
  }
}

void BuildingIdleQueueLayout::Describe(WindowDescription<Self>& part) {
  Pane slots = DescribeCard(part, "id_builders");
  slots.Part(BIND(_normalQueue));
  slots.Part(BIND(_extraQueue));
}

// A subType that matches neither name lights nothing, and the same holds for the training card
// below.
void BuildingIdleQueueLayout::HighlightSlot(const std::string& subType) {
  if (subType == IdleQueueConstant::SUB_BUILD_FREE) {
    _normalQueue->Highlight();
  } else if (subType == IdleQueueConstant::SUB_BUILD_PAID) {
    _extraQueue->Highlight();
  }
}

void TrainingIdleQueueLayout::Describe(WindowDescription<Self>& part) {
  Pane slots = DescribeCard(part, "id_troops");
  slots.Part(BIND(_infQueue));
  slots.Part(BIND(_cavQueue));
  slots.Part(BIND(_rangeQueue));
}

void TrainingIdleQueueLayout::HighlightSlot(const std::string& subType) {
  if (subType == IdleQueueConstant::SUB_BARRACK) {
    _infQueue->Highlight();
  } else if (subType == IdleQueueConstant::SUB_STABLE) {
    _cavQueue->Highlight();
  } else if (subType == IdleQueueConstant::SUB_RANGE) {
    _rangeQueue->Highlight();
  }
}

void MarchIdleQueueLayout::Describe(WindowDescription<Self>& part) {
  Pane slots = DescribeCard(part, "id_marches");
  slots.Part(BIND(_queue1));
  slots.Part(BIND(_queue2));
  slots.Part(BIND(_queue3));
  slots.Part(BIND(_queue4));
  slots.Part(BIND(_queue5));
}

void MarchIdleQueueLayout::UpdateUI() {
  // With 3 slots and 2 marches, rows 0 and 1 show marches, row 2 is idle, and rows 3 and 4 are
  // hidden.
  const int32_t userMaxSlot = std::min(ModuleRefer::MarchModule().GetMaxSlotCount(), MAX_MARCH_SLOT);
  auto marches = DBRefer::MarchDatabase().All(
      [uid = ModuleRefer::PlayerModule().Uid()](const auto& march) { return march.uid == uid; });
  // Stable, so marches with an equal ctime keep the order in which the database gave them.
  std::ranges::stable_sort(marches, {}, &MarchDatabaseCell::ctime);
  int32_t index = 0;
  for (const auto& slot : {_queue1, _queue2, _queue3, _queue4, _queue5}) {
    slot->SetSelfVisible(index < userMaxSlot);
    // Hidden rows are refreshed too, so that they drop a march they held before.
    slot->Refresh(index, index < std::ssize(marches) ? marches[index] : nullptr);
    ++index;
  }
}
