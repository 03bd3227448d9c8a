// The sections of figures in a profile: what the server counts, and what the player's benefits add up to.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "base/json.h"
#include "game/ui/kit.h"

class PlayerProfileInfoConfigCell;

struct ProfileFigure {
  std::string key;  // in the player's language
  std::string value;
};

class PlayerProfileDetailContentComponent : public Part<ProfileFigure> {
 public:
  using Self = PlayerProfileDetailContentComponent;

  static std::string GetKey(const PlayerProfileInfoConfigCell& row);
  /// The player's own value of a row that names a calculation or a benefit.
  static std::string GetValue(const PlayerProfileInfoConfigCell& row);
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const ProfileFigure& figure) override;

  Ref<engine::Text> _key;
  Ref<engine::Text> _value;
};

/// Is fed with the key of a title.
class PlayerProfileDetialTitleComponent : public Part<std::string> {
 public:
  using Self = PlayerProfileDetialTitleComponent;
  static void Describe(WindowDescription<Self>& part) { part.Heading(BIND(_title)); }

 private:
  void OnFeed(const std::string& key) override { _title->SetText(Utils::I18N(key)); }

  Ref<engine::Text> _title;
};

struct ProfileSection {
  std::string title;  // a key
  std::vector<ProfileFigure> figures;

  /// The rows of a category that the answer to "Player:GetInfo" has values for.
  static ProfileSection OfStatistics(std::string_view category, std::string title, const Json& data);
  static ProfileSection OfBenefits(std::string_view category, std::string title);
};

class ProfileSectionComponent : public Part<ProfileSection> {
 public:
  using Self = ProfileSectionComponent;
  static void Describe(WindowDescription<Self>& part);

 private:
  void OnFeed(const ProfileSection& section) override;

  Ref<PlayerProfileDetialTitleComponent> _heading;
  Ref<PartList> _figures;
};
