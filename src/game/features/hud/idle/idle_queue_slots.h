// The rows of the idle-queue window: each tells what one queue of the player's does now, and leads to where
// it can be used. They read jobs and other features' modules, and send nothing themselves.
#pragma once

#include <memory>
#include <string>

#include "game/ui/kit.h"

class CityTileDatabaseCell;
class IJob;
class IntelligenceDatabaseCell;
class MarchDatabaseCell;
class TimerQuestDatabaseCell;

class IdleQueueSlot : public BaseComponent {
 public:
  using Self = IdleQueueSlot;
  static void Describe(WindowDescription<Self>& part);
  /// All kinds look alike.
  template <class Slot>
  static void Describe(WindowDescription<Slot>& slot) {
    slot.template Base<Self>();
  }

  void FeedData(const DataObject& data) override;
  virtual void OnGotoClick() {}
  virtual void OnHireClick() {}
  virtual void UpdateUI() = 0;
  /// Shows how far it is.
  virtual void OnTick(float delta) = 0;

  void Highlight() { SetVisible(_higilight, true); }
  void SetSelfVisible(bool visible) { Object().SetActive(visible); }

 protected:
  /// The card that holds this slot.
  void SetGroupVisible(bool visible);

  // "Orange" asks the player to do something, "green" has something ready for him.
  static std::string Orange(const std::string& text);
  static std::string Green(const std::string& text);
  void ShowNormal(const std::string& status, bool isTicked = false);
  void ShowOngoing();
  void ShowJob(const IJob& job);
  void ShowProgress(float done, const std::string& timeLeft);

  Ref<engine::Text> _name;
  Ref<engine::SceneObject> _caseNormal;
  Ref<engine::Text> _desc;
  Ref<engine::Image> _iconTick;
  Ref<engine::SceneObject> _caseOngoing;
  Ref<engine::Text> _target;
  Ref<engine::Slider> _slider;
  Ref<engine::Text> _timeValue;
  Ref<engine::Button> _gotoButton;
  Ref<engine::Text> _gotoLabel;
  Ref<engine::Button> _hireButton;
  Ref<engine::Text> _hireLabel;
  Ref<engine::SceneObject> _higilight;
};

/// The player's own builder.
class BuildingIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;

 protected:
  void ShowBuilder(int number, int64_t jobId);

  std::shared_ptr<IJob> _buildingJob;
};

/// The builder who is hired for some days.
class BuildingExtraIdleQueueSlot : public BuildingIdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnHireClick() override;
};

/// A training building, by the type of its units: "infantry", "cavalry" or "ranged".
class TrainingIdleQueueSlot : public IdleQueueSlot {
 public:
  void FeedData(const DataObject& data) override;
  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;

 private:
  std::string s_unit_type;
  const char* sBuildGoto = "";
  const char* sTrainGoto = "";
  const char* sCollectGoto = "";
  std::shared_ptr<CityTileDatabaseCell> _barrackDB;
  std::shared_ptr<IJob> _trainingJob;
};

class TechIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;

 private:
  std::shared_ptr<CityTileDatabaseCell> _techDB;
  std::shared_ptr<IJob> _techJob;
};

class MarchIdleQueueSlot : public IdleQueueSlot {
 public:
  void Refresh(int32_t index, std::shared_ptr<MarchDatabaseCell> march);
  void UpdateUI() override {}
  void OnTick(float delta) override;
  void OnGotoClick() override;

 private:
  std::shared_ptr<MarchDatabaseCell> _marchDBCell;
};

/// The courier, who may have brought something.
class IntelligenceIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float) override {}
  void OnGotoClick() override;

 private:
  std::shared_ptr<IntelligenceDatabaseCell> _intelligenceDBCell;
};

class DonationIdleQueueSlot : public IdleQueueSlot {
 public:
  static constexpr int64_t duration = 14400;  // seconds of the longest wait

  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;

 private:
  bool MustWait() const;
};

class LimitChestIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;
};

class TimerQuestIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float delta) override;
  void OnGotoClick() override;

 private:
  std::shared_ptr<TimerQuestDatabaseCell> _cell;
};

/// The caves, once they can be reset.
class BeastDungeonIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float) override {}
  void OnGotoClick() override;
};

/// The attacks that the kingdom's war still leaves.
class KingdomWarIdleQueueSlot : public IdleQueueSlot {
 public:
  void UpdateUI() override;
  void OnTick(float) override {}
  void OnGotoClick() override;
};
