// HeadquarterTitleUIMediator: the titles of the player's kingdom. The chief opens it to give one to a player.
#pragma once

#include "game/features/throne/headquarters/title_cell.h"
#include "game/features/throne/parameters.h"

class HeadquarterTitleUIMediator : public Window<std::optional<HeadquarterTitleParameter>> {
 public:
  using Self = HeadquarterTitleUIMediator;
  enum class ThroneTitleType { Positive = 0, Negative = 1 };
  static void Describe(WindowDescription<Self>& window);

  /// The player to appoint has got a title.
  void HasAssignUid();
  /// A player's title has been taken back.
  void RemoveUidTitle(int64_t uid);
  void ShowTitleTable();

 private:
  void OnOpen(const HeadquarterTitleParameter& given) override;
  void OnShow() override;
  std::vector<HeadquarterMemberTitleData> TitlesOf(ThroneTitleType type) const;
  /// Asks once for each set of holders whose rows or pictures are missing.
  void AskForHolders();
  void ShowChief();
  void OnTitleItemClick(const HeadquarterMemberTitleData& data);
  void OnViewChiefBenefitClick();
  void OnSearchClick();

  int64_t ChiefUid() const;
  /// Whether a player is looking for a title.
  bool IsVacancyWanted() const { return Given().assignUid != 0 && !Given().hasAssigned; }

  std::vector<int64_t> _askedFor;
  Ref<TabPages> _toggleList;
  Ref<TableView> _positiveItemTable;
  Ref<TableView> _negativeItemTable;
  Ref<engine::Image> _chiefImage;
  Ref<engine::Text> _chief0;
  Ref<engine::SceneObject> _chief1;
  Ref<engine::Text> _chiefKingdomText;
  Ref<engine::Text> _chiefAllianceText;
  Ref<engine::Text> _chiefNameText;
  Ref<engine::Button> _searchBtn;
};
