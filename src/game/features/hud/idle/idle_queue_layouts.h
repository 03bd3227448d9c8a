// The cards of the idle-queue window: one for each kind of queue, with a row for each of its queues.
#pragma once

#include <array>
#include <string>
#include <vector>

#include "game/features/hud/idle/idle_queue_slots.h"

// Base of the cards. A card supplies its rows through Slots and, where they need it, their data
// through DataOf; feeding, refreshing and releasing are then done here for all of them.
class IdleQueueLayout : public BaseComponent {
 public:
  void FeedData(const DataObject& data) override;
  void Release() override;
  virtual std::string GetIconPath() const { return ""; }
  /// Marks what the player was reminded of.
  virtual void HighlightSlot(const std::string& /*subType*/) {}
  /// Also once a second: a courier comes back, and other things begin or end, by the clock alone.
  virtual void UpdateUI();

 protected:
  // The pointers are borrowed from the card's Ref fields and the list is built anew on each call,
  // so don't keep it. Its order decides which index a row has.
  virtual std::vector<IdleQueueSlot*> Slots() const = 0;
  /// The data of a slot, by its place.
  virtual DataObject DataOf(size_t /*index*/) const { return {}; }
  /// The card; gives the column for the slots.
  template <class Layout>
  static Pane DescribeCard(WindowDescription<Layout>& part, const char* title) {
    using Self = IdleQueueLayout;
    // The bound image and text are private fields of this class, so Self has to name the base
    // here, whatever Layout the card is described for.
    Pane card = part.CardRow();
    Pane head = card.Column().Size(150, 0).Centered().Spacing(0);
    head.Image(BIND(_icon, "p_icon_type")).Size(72, 72);
    head.Paragraph(BIND(_title, "p_text_title"), title).Bold().Size(150, 0);
    // The rows go into a second column beside the head. The caller adds its parts to the pane
    // returned here.
    return card.Column().Spacing(6);
  }

 private:
  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
};

// Two rows that behave differently: the second builder has to be hired, so it has a slot type of
// its own.
class BuildingIdleQueueLayout : public IdleQueueLayout {
 public:
  using Self = BuildingIdleQueueLayout;
  static void Describe(WindowDescription<Self>& part);
  std::string GetIconPath() const override { return "sp_icon_idle_queue_builder"; }
  void HighlightSlot(const std::string& subType) override;

 private:
  std::vector<IdleQueueSlot*> Slots() const override { return {_normalQueue.Get(), _extraQueue.Get()}; }

  Ref<BuildingIdleQueueSlot> _normalQueue;
  Ref<BuildingExtraIdleQueueSlot> _extraQueue;
};

class TrainingIdleQueueLayout : public IdleQueueLayout {
 public:
  using Self = TrainingIdleQueueLayout;
  static void Describe(WindowDescription<Self>& part);
  std::string GetIconPath() const override { return "sp_icon_scene_city_building_training"; }
  void HighlightSlot(const std::string& subType) override;

 private:
  // Must stay in the order of the names in DataOf: infantry, cavalry, ranged.
  std::vector<IdleQueueSlot*> Slots() const override {
    return {_infQueue.Get(), _cavQueue.Get(), _rangeQueue.Get()};
  }
  DataObject DataOf(size_t index) const override {
    // The names are looked up in the unit type config and compared with the guide table in
    // TrainingIdleQueueSlot::FeedData, so all three places must agree. Index 1 gives "cavalry";
    // at() throws for an index of 3 or more, which can't come from the three rows above.
    return std::array{"infantry", "cavalry", "ranged"}.at(index);
  }

  Ref<TrainingIdleQueueSlot> _infQueue;
  Ref<TrainingIdleQueueSlot> _cavQueue;
  Ref<TrainingIdleQueueSlot> _rangeQueue;
};

/// The player's marches, the oldest first, and the slots that are free.
class MarchIdleQueueLayout : public IdleQueueLayout {
 public:
  using Self = MarchIdleQueueLayout;
  // Has to match the number of _queue fields. Raising it alone adds no row, since UpdateUI walks
  // the fields; a new field must also be added to Describe, Slots and the list in UpdateUI.
  static constexpr int32_t MAX_MARCH_SLOT = 5;
  static void Describe(WindowDescription<Self>& part);
  std::string GetIconPath() const override { return "sp_icon_idle_queue_march"; }
  // Replaces the base refresh: a row can't find its march alone, so the card gives it one through
  // Refresh.
  void UpdateUI() override;

 private:
  // Still needed beside the card's own UpdateUI, because FeedData and Release of the base go
  // through it.
  std::vector<IdleQueueSlot*> Slots() const override {
    return {_queue1.Get(), _queue2.Get(), _queue3.Get(), _queue4.Get(), _queue5.Get()};
  }

  Ref<MarchIdleQueueSlot> _queue1;
  Ref<MarchIdleQueueSlot> _queue2;
  Ref<MarchIdleQueueSlot> _queue3;
  Ref<MarchIdleQueueSlot> _queue4;
  Ref<MarchIdleQueueSlot> _queue5;
};

/// A card for a queue that is the only one of its kind.
template <class Slot>
class SingleIdleQueueLayout : public IdleQueueLayout {
 public:
  // The subType is ignored, as there is only one row that could be meant.
  void HighlightSlot(const std::string&) override { _queue->Highlight(); }

 protected:
  using Self = SingleIdleQueueLayout;
  // Binds the row here because _queue is private to the template. A derived Describe builds the
  // card first and passes its column of slots on.
  static void DescribeQueue(Pane slots) { slots.Part(BIND(_queue)); }

 private:
  std::vector<IdleQueueSlot*> Slots() const override { return {_queue.Get()}; }

  Ref<Slot> _queue;
};

// The classes from here on differ only in slot type, title and icon, apart from the donation card,
// which also changes HighlightSlot.
class TechIdleQueueLayout : public SingleIdleQueueLayout<TechIdleQueueSlot> {
 public:
  // Names its class in full, since the inherited Self means the template base and not this card.
  static void Describe(WindowDescription<TechIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_research"));
  }
  std::string GetIconPath() const override { return "sp_icon_scene_city_building_research"; }
};

class IntelligenceIdleQueueLayout : public SingleIdleQueueLayout<IntelligenceIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<IntelligenceIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_intelligence"));
  }
  std::string GetIconPath() const override { return "sp_icon_intelligence_available"; }
};

// Shown to players with and without an alliance; the row itself turns its button into one for
// joining.
class DonationIdleQueueLayout : public SingleIdleQueueLayout<DonationIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<DonationIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_alliance"));
  }
  std::string GetIconPath() const override { return "sp_icon_alliance"; }
  // Turns off the highlight of the template base, so this row is never lit through its card.
  void HighlightSlot(const std::string&) override {}
};

class LimitChestIdleQueueLayout : public SingleIdleQueueLayout<LimitChestIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<LimitChestIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_supply_chest"));
  }
  std::string GetIconPath() const override { return "sp_icon_timer_chest"; }
};

class TimerQuestIdleQueueLayout : public SingleIdleQueueLayout<TimerQuestIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<TimerQuestIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_resistance_tasks"));
  }
  std::string GetIconPath() const override { return "sp_icon_resistance_tasks"; }
};

class BeastDungeonIdleQueueLayout : public SingleIdleQueueLayout<BeastDungeonIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<BeastDungeonIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_dungeon"));
  }
  std::string GetIconPath() const override { return "sp_icon_scene_dungeon"; }
};

class KingdomWarIdleQueueLayout : public SingleIdleQueueLayout<KingdomWarIdleQueueSlot> {
 public:
  static void Describe(WindowDescription<KingdomWarIdleQueueLayout>& part) {
    DescribeQueue(DescribeCard(part, "id_kingdom_war"));
  }
  std::string GetIconPath() const override { return "sp_icon_scene_kingdom_research_laboratory_status"; }
};
