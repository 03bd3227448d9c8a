// BuildingBadgeHandbookUIMediator: the best badges of each grade.
#include "game/ui/handbook/handbook_window.h"

#include "data/config/building_badge.h"
#include "data/config/items.h"
#include "framework/core/n_logger.h"
#include "game/features/buildings/badges/badge_parts.h"
#include "game/features/buildings/badges/made_up_badges.h"
#include "game/features/buildings/badges/parameters.h"

// Each section gets its badges afresh from the config tables whenever the window opens, so nothing
// here depends on what the player owns.
class BuildingBadgeHandbookUIMediator : public HandbookWindow {
 public:
  using Self = BuildingBadgeHandbookUIMediator;
  static void Describe(WindowDescription<Self>& window) {
    window.Base<HandbookWindow>().Title("banner_showcase_title");
  }
  static void Describe(engine::ComponentDescription<Self>& type) { type.Field("isDebug", &Self::isDebug); }

 private:
  void OnBegin() override;
  void OnOpen() override;
  void OnEntryChosen(const HandbookEntry& entry) override {
    NLogger::LogChannel(BuildingBadgeModule::ChanelName,
                        "[BuildingBadgeHandbookUIMediator] badge {0}  is clicked", entry.itemId);
    HandbookWindow::OnEntryChosen(entry);
  }

  bool isDebug = false;
};
REGISTER_WINDOW(BuildingBadgeHandbookUIMediator);

namespace {

constexpr int32_t activeBadgeInternalId = 14200106;  // shown at first

/// A section shows the highest badges of one quality in one group, which the order of the groups' table
/// names.
struct Section {
  // An index into the rows of BuildingBadgeGroupConfig, not an id, so reordering that table
  // changes which group a section shows.
  size_t group;
  int32_t badgeGradeInternalId;
  int32_t quality;
};
// The order here is the order on the page. Quality 5 down to 3 come from the second group of the
// table, quality 2 from the first.
constexpr Section Sections[] = {{1, 16400005, 5}, {1, 16400004, 4}, {1, 16400003, 3}, {0, 16400002, 2}};

std::vector<HandbookEntry> HighestBadges(const Section& section) {
  const auto& groups = ConfigRefer::BuildingBadgeGroupConfig().Rows();
  // A table with fewer groups yields an empty section instead of a read past its end.
  if (section.group >= groups.size()) {
    return {};
  }
  auto badges =
      ConfigRefer::BuildingBadgeMainConfig().GetBadgeMainConfigListByGroup(groups[section.group]->InternalId);
  // This has to come before the search for the highest level, which would otherwise be taken from
  // badges of another quality and leave the section empty. Badges without an item row are dropped
  // too, as they have no quality to compare.
  std::erase_if(badges, [&](const BuildingBadgeMainConfigCell* badge) {
    const ItemlistConfigCell* item = badge->Id2Cell();
    return item == nullptr || item->Quality != section.quality;
  });
  // With levels 3, 5 and 5 this ends at 5 and both badges of level 5 are listed. When no badge is
  // left it stays 0 and the list stays empty.
  int32_t highest = 0;
  for (const auto* badge : badges) {
    highest = std::max(highest, badge->Level);
  }
  std::vector<HandbookEntry> entries;
  for (const auto* badge : badges) {
    if (badge->Level == highest) {
      HandbookEntry& entry = entries.emplace_back(HandbookEntry{badge->GetItemInternalId(), {}});
      // A line only carries the index of its benefit, so the value is looked up in the same badge.
      // The reference to the entry holds because nothing is added to the entries inside this loop.
      for (const BadgeBenefitData& line : BadgeBenefitData::Of(badge, 0)) {
        entry.benefits.push_back(badge->Benefits[line.benefitIndex]);
      }
    }
  }
  return entries;
}

}  // namespace

void BuildingBadgeHandbookUIMediator::OnBegin() {
  if (isDebug) {
    MadeUpBadges::OpenWith(*this);
  }
}

void BuildingBadgeHandbookUIMediator::OnOpen() {
  std::vector<HandbookGroup> groups;
  for (const Section& section : Sections) {
    const auto* grade = ConfigRefer::BuildingBadgeGradeConfig().Find(section.badgeGradeInternalId);
    // A grade that isn't in the table leaves the heading empty, but its section is still shown.
    groups.push_back({grade ? Utils::I18N(grade->Name) : "", {{"", HighestBadges(section)}}});
  }
  ShowGroups(groups, ConfigRefer::BuildingBadgeMainConfig().GetItemIdByInternalId(activeBadgeInternalId));
}
