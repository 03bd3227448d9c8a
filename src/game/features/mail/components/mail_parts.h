// What reports show alike: players, monsters and beasts, tiers of troops, losses on a bar, and texts with
// arguments.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "base/json.h"
#include "base/ordered_map.h"
#include "game/ui/kit.h"
#include "util/localization/localization.h"

class BeastIconComponent;

namespace MailTexts {

/// A list that fills {0}, {1}, ...; as it is, or each a key.
Localization::Parameters Arguments(const Json& list, bool areKeys);
/// "[ABC]Anna", or the name alone.
std::string FullName(const std::string& acronym, const std::string& name);

}  // namespace MailTexts

/// The picture that the player has uploaded, or else the portrait that he has chosen.
void ShowPortrait(engine::Image& image, const Json& portrait, const Json& icon);

/// Whom a player has fought when it was no player.
struct MailOpponent {
  // Kinds of opponents.
  static constexpr const char* GVE_BOSS = "gve_boss";
  static constexpr const char* TRADE_POST = "trade_post";
  static constexpr const char* CITY_PVE_MONSTER = "city_pve";
  static constexpr const char* SUPER_MINE_MONSTER = "super_mine";
  static constexpr const char* BATTLE_ANIMATION = "battle_animation";

  std::string image;
  std::string name;

  /// `uid` is a row of the table that `type` stands for. Empty for a player or a missing row.
  static std::optional<MailOpponent> Find(const std::string& type, int64_t uid);
};

/// A beast as reports tell of it. Their level, star and rank may be below 0, for unknown.
struct MailInfoBeastData {
  int32_t i_beast = 0;
  int32_t level = 0;
  int32_t star = 0;
  int32_t rank = 0;
  std::vector<int32_t> skill;                // rows of beast_skill_main, in the order of the beast's slots
  OrderedMap<int32_t, int32_t> equipment{};  // by slot
  int64_t kill_troops = 0;

  /// Nothing unless the report tells of a beast.
  static std::optional<MailInfoBeastData> Read(const Json& data);
};

struct MailBeast {
  std::optional<MailInfoBeastData> beast;
  int32_t leastLevel = 1;  // lower ones aren't written
};

/// The beast with its level and skills, or the hint that there was none.
class MailBeastPart : public Part<MailBeast> {
 public:
  using Self = MailBeastPart;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const MailBeast& given) override;
  void ShowSkills(const MailInfoBeastData& beast);

  Ref<engine::SceneObject> _beastCase0;
  Ref<engine::SceneObject> _beastCase1;
  Ref<BeastIconComponent> _beastIconComponent;
  Ref<engine::Text> _beastLvAndName;
  Ref<PartList> _beastSkills;
};

struct RadarInfoTroopsRowData {
  int32_t tier = 0;
  Json troops;  // counts as texts, by unit
};

/// The troops of one tier.
class RadarInfoTroopsRow : public Part<RadarInfoTroopsRowData> {
 public:
  using Self = RadarInfoTroopsRow;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const RadarInfoTroopsRowData& row) override;

  Ref<engine::Text> _tier;
  Ref<PartList> _slots;
};

/// A bar that tells what there was before a fight and what is left.
class MailLossBar : public BaseComponent {
 public:
  using Self = MailLossBar;
  static void Describe(WindowDescription<Self>& part);

  /// Empty when there is no maximum.
  void Show(int64_t before, int64_t after, int64_t maximum);

 private:
  Ref<engine::RectTransform> _reduced;
  Ref<engine::RectTransform> _remaining;
};
