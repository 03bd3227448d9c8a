// AchievementItem: one group in the list of achievements, at the rank that the player works on.
#pragma once

#include <memory>
#include <optional>

#include "game/ui/kit.h"
#include "game/ui/widgets/ui_move_assistant.h"

// Declares the list cell for an achievement group and the data it is fed with. The item shares the
// database row and carries the slide flag and the callback by which a finished group leaves its
// list.
class AchievementMainConfigCell;
class UserAchievementDatabaseCell;

struct AchievementItemData {
  Delegate<void(int32_t groupId)> RemoveCallBack;  // once a finished group has slid out
  std::shared_ptr<UserAchievementDatabaseCell> DBConfig;
  bool UseAnimaiton = false;
};

class AchievementItem : public ListCell<AchievementItemData> {
 public:
  using Self = AchievementItem;
  static void Describe(WindowDescription<Self>& cell);

 private:
  // The number of stars drawn, whatever number of rows the group has in the table.
  static constexpr int32_t Ranks = 5;

  // Needs DBConfig to be set, so an item without a row must not be fed.
  const UserAchievementDatabaseCell& Progress() const { return *Item().DBConfig; }
  const AchievementMainConfigCell* RowAfter(int32_t claimedRanks) const;

  void OnFeed(const AchievementItemData& item) override;
  void Release() override;
  void StopSliding();
  void OnSlidOut();
  void Refresh();
  void ShowProgress(const AchievementMainConfigCell& rank, bool isMaxed);
  void OnClaimClicked();

  Ref<engine::Transform> _card;
  Ref<engine::Image> _icon;
  Ref<engine::Text> _title;
  Ref<PartList> _stars;
  Ref<engine::Text> _description;
  Ref<engine::Slider> _progressBar;
  Ref<engine::Text> _progressText;
  Ref<PartList> _rewards;
  Ref<engine::Button> _claimButton;
  std::optional<UIMoveAssistant> _moveAssistant;
  // Holds a true position only while _moveAssistant is set.
  engine::Vector3 _restingPlace{0};
};
