// Circle menu creators: which buttons a tapped building offers. One class for each family of buildings; they
// add their own buttons to the standard ones (information, upgrade, switch, speed-ups).
//
// A creator is made for each tap and lives as long as its buttons do.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "game/ui/scene/touch_circle_window.h"

class CityTile;
class CityTileDatabaseCell;

class ICircleMenuCreator {
 public:
  using Buttons = std::vector<std::shared_ptr<SceneUIButtonComponentData>>;

  virtual ~ICircleMenuCreator() = default;
  virtual Buttons GetMenuButtons() = 0;
  virtual std::string GetTitle() = 0;
};

class BaseCircleMenuCreator : public BrimObject, public ICircleMenuCreator {
 public:
  explicit BaseCircleMenuCreator(CityTile* cityTile);

  Buttons GetMenuButtons() override;
  std::string GetTitle() override;

 protected:
  virtual void CreateMenuButtons(Buttons& list);
  virtual void AddAttributeButton(Buttons& list);
  virtual bool CanUpgrade() const;
  virtual bool CanTransfrom() const;
  virtual bool CanDiamondSpeedup() const;
  virtual bool CanItemSpeedup() const;
  virtual int64_t GetSpeedupDiamond() const;
  /// The buttons of the building's own work.
  virtual void AddFunctionalButton(Buttons&) {}

  void AddUpgradeButton(Buttons& list);
  void AddTransformButton(Buttons& list);
  void AddDiamondSpeedupButton(Buttons& list);
  void AddItemSpeedupButton(Buttons& list);

  /// A button of the menu's table; null, and nothing is added, while its feature is closed. `onClick` may use
  /// the creator, which the button keeps.
  std::shared_ptr<SceneUIButtonComponentData> TryAddCircleMenu(const char* menuName, Buttons& list,
                                                               std::function<void()> onClick);
  /// A button that opens a window. With `notice` the guide hears of the click.
  std::shared_ptr<SceneUIButtonComponentData> AddWindowButton(
      const char* menuName, Buttons& list, const char* window,
      std::shared_ptr<UIMediator::UIParameter> parameter, bool notice);
  void RaiseClickNotice(const char* menuName) const;
  /// The amount as a text, red when the player's diamonds don't reach.
  static std::string DiamondText(int64_t amount);
  int64_t ExtraJob() const;

  Ref<engine::SceneObject> AttachRoot;             // of the slot
  std::shared_ptr<CityTileDatabaseCell> TileData;  // as it was at the tap

 private:
  static void SortButtons(Buttons& list);
  /// The job to speed up, 0 when the jobs of the building make no sense.
  int64_t WorkingJob() const;
  void OnUpgradeClick();
  void OnTransformClick();
  void OnDiamondSpeedupClick();
  void OnItemSpeedupClick();
};
