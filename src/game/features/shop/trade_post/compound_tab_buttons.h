// CompoundTabButtons: a menu of two levels. Main tabs fold their sub tabs in and out; one sub tab is
// selected.
#pragma once

#include "game/ui/kit.h"

struct MainTabData {
  int32_t id = 0;
  bool expand = false;
  std::string locName;
};

struct SubTabData {
  int32_t id = 0;
  int32_t parentId = 0;
  bool selected = false;
  std::string locName;
};

struct CompoundTabButtonsData {
  std::vector<MainTabData> mainDataList;
  std::vector<SubTabData> subDataList;
};

class CompoundTabButtons : public Part<CompoundTabButtonsData> {
 public:
  using Self = CompoundTabButtons;
  static void Describe(WindowDescription<Self>& part);

  Delegate<void(int32_t subId)> OnCategorySelect;

  // As taps do.
  void SelectTab(int32_t id);
  void SelectSubTab(int32_t subId);
  /// Unfolds the first main tab and selects the first sub tab.
  void SelectDefaults();

 private:
  void OnFeed(const CompoundTabButtonsData& data) override;
  void OnTabClick(MainTabData& main);
  void OnSubTabClick(SubTabData& chosen);

  Ref<PartList> _root;
};
