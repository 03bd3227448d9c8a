// BeastIconComponent: the square icon of a beast, with its rank, its class of stars and one mark of its
// state.
#pragma once

#include "game/features/beast/beast_lookups.h"
#include "game/ui/kit.h"

class BeastIconComponent : public BaseComponent {
 public:
  using Self = BeastIconComponent;
  using Callback = Delegate<void(const BeastPointer& beast)>;
  static constexpr const char* Prefab = "child_beast_avatar";

  void SetData(const BeastPointer& beastData, Callback callback = {});
  /// The dungeon's icons have no state, and call back without a beast.
  void SetDungeonData(const BeastPointer& beastData, Callback callback);
  void SetDungeonData(int32_t beastId, int32_t rank, int32_t star);
  /// Takes the record of a beast in a report.
  void SetData4Mail(const auto& beast) { SetDungeonData(beast.i_beast, beast.rank, beast.star); }
  /// Takes the record of the notice that one of the player's beasts was wounded.
  void SetDataBestMail(const auto& beast) { SetWounded(beast.i_beast, beast.stamina < 1); }

  void HideStatus() { SetVisible(_rootStatus, false); }
  void HideTier() { SetVisible(_imageRankBackground, false); }
  void HideStar() { SetVisible(_rootStar, false); }
  void Clear();
  void Release() override;
  static void Describe(WindowDescription<Self>& part);

 private:
  void Show(int32_t beastId, int32_t rank, int32_t star);
  void ShowStatus(std::string_view key);
  void SetWounded(int32_t beastId, bool isExhausted);
  void SetCallback(Callback callback);
  void OnClick();

  Ref<engine::Button> _button;
  Ref<engine::Image> _imageBeastIcon;
  Ref<engine::Image> _imageRankBackground;
  Ref<engine::Text> _textRank;
  Ref<engine::SceneObject> _rootStar;
  Ref<engine::Text> _textEvolveTime;
  Ref<engine::SceneObject> _rootStatus;
  Ref<engine::Text> _textStatus;
  BeastPointer _beastData;
  Callback _callback;
};
